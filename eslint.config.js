import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

const packages = {
  framework: '#framework',
  'ulmic-mobile-ui': '#ui',
  'ruvo-common': '#common',
  'ruvo-security-check': '#security-check',
  'ruvo-meter-read': '#meter-read',
  'ruvo-workorder': '#workorder',
  'ruvo-patrol': '#patrol',
  'ruvo-engineering': '#engineering',
  'ruvo-inspection': '#inspection',
}

/** What a package may import; every product stands on the framework and the kit alone. */
const mayImport = (folder) =>
  ({ framework: [], 'ulmic-mobile-ui': ['#framework'] })[folder] ?? ['#framework', '#ui']

/** Imports point downwards only, through a neighbour's name; nothing that ships imports the simulator. */
const walls = Object.keys(packages).map((folder) => ({
  files: [`${folder}/**/*.{ts,vue}`],
  ignores: ['**/*.test.ts'],
  rules: {
    'no-restricted-imports': [
      'error',
      {
        paths: Object.values(packages)
          .filter((name) => !mayImport(folder).includes(name))
          .map((name) => ({
            name,
            message: `${folder} may import only ${mayImport(folder).join(', ') || 'libraries'}.`,
          })),
        patterns: [
          {
            group: [...Object.keys(packages), 'simulator', 'testing', 'app', 'e2e'].map(
              (other) => `**/../${other}/**`,
            ),
            message: 'Import a neighbour by its name.',
          },
        ],
      },
    ],
  },
}))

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
    files: ['**/*.test.ts', 'testing/**', 'simulator/lab/**'],
    rules: { 'vue/one-component-per-file': 'off' },
  },
  ...walls,
  {
    // Forms and lists are edited in place: the record that a screen hands in is the record it gets back.
    files: ['ulmic-mobile-ui/**/*.vue'],
    rules: { 'vue/no-mutating-props': 'off' },
  },
  prettier,
)
