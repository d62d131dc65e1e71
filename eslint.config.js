import prettier from 'eslint-config-prettier'
import compat from 'eslint-plugin-compat'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

/** The packages from the ground up. */
const packages = {
  framework: '#framework',
  'ulmic-mobile-ui': '#ui',
  'ruvo-shared': '#shared',
  'ruvo-common': '#common',
  'ruvo-security-check': '#security-check',
  'ruvo-meter-read': '#meter-read',
  'ruvo-workorder': '#workorder',
  'ruvo-patrol': '#patrol',
  'ruvo-engineering': '#engineering',
  'ruvo-inspection': '#inspection',
}

/** Each stands on those below it; the common package and the products know nothing of each other. */
const ground = ['#framework', '#ui', '#shared']

/** Imports point downwards only, through a neighbour's name; nothing that ships imports the simulator. */
const walls = Object.entries(packages).map(([folder, own]) => {
  const allowed = ground.includes(own) ? ground.slice(0, ground.indexOf(own)) : ground
  const names = Object.values(packages).filter((name) => !allowed.includes(name))
  const folders = [...Object.keys(packages), 'simulator', 'testing', 'app', 'e2e']
  const [above, sideways] = [`^(${names.join('|')})$`, `[.][.]\\u002F(${folders.join('|')})(\\u002F|$)`].map(
    (source) =>
      `:matches(ImportExpression, [type=/^(Import|Export).*Declaration$/])[source.value=/${source}/]`,
  )
  return {
    files: [`${folder}/**/*.{ts,vue}`],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        { selector: above, message: `${folder} may import only ${allowed.join(', ') || 'libraries'}.` },
        { selector: sideways, message: 'Import a neighbour by its name.' },
      ],
    },
  }
})

export default ts.config(
  { ignores: ['dist', 'node_modules', 'test-results', 'playwright-report'] },
  ...ts.configs.recommended,
  ...vue.configs['flat/recommended'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    files: ['**/*.{ts,js,vue}'],
    rules: {
      'no-undef': 'off',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'prefer-const': 'error',
      '@typescript-eslint/no-explicit-any': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', caughtErrors: 'none' }],
      'vue/multi-word-component-names': 'off',
      'vue/component-definition-name-casing': 'off',
      'vue/require-default-prop': 'off',
      'vue/require-explicit-emits': 'error',
    },
  },
  {
    files: ['**/*.test.ts', 'testing/**', 'simulator/lab/**', 'bench/**'],
    rules: { 'vue/one-component-per-file': 'off' },
  },
  {
    // The build brings the syntax down to the oldest web views; what their browsers can't do, it leaves as it is.
    ...compat.configs['flat/recommended'],
    files: [`{app,${Object.keys(packages)}}/**/*.{ts,vue}`],
    ignores: ['**/*.test.ts'],
  },
  ...walls,
  {
    // Forms and lists are edited in place: the record that a screen hands in is the record it gets back.
    files: ['ulmic-mobile-ui/**/*.vue'],
    rules: { 'vue/no-mutating-props': 'off' },
  },
  prettier,
)
