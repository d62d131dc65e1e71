/*
 * Lints small made-up sources as if they lay in a package's folder and counts the refusals, to
 * prove that the lint rules keep the packages apart.
 */
import { ESLint } from 'eslint'
import { expect, test } from 'vitest'

const linter = new ESLint()

/** How many imports of a file the linter refuses for the package that the file belongs to. */
async function refused(folder: string, code: string) {
  // The path only tells the linter which package's rules to use; the text comes from memory.
  const [{ messages }] = await linter.lintText(code, { filePath: `${folder}/src/screen.ts` })
  return messages.filter(({ ruleId }) => ruleId === 'no-restricted-syntax').length
}

test('packages import only what they stand on, also with import()', { timeout: 30_000 }, async () => {
  // Imports the same name twice, once statically and once with import().
  const load = (name: string) => `import '${name}'\nexport const load = () => import('${name}')\n`
  const isAllowed = async (folder: string, name: string) => {
    const count = await refused(folder, load(name))
    // One refusal alone would mean that the rules catch one kind of import and let the other
    // through.
    expect([0, 2]).toContain(count)
    return count === 0
  }
  expect(await isAllowed('ruvo-patrol', '#shared')).toBe(true)
  expect(await isAllowed('ruvo-patrol', '../../ruvo-common/src/store')).toBe(false)
  expect(await isAllowed('ruvo-patrol', '#security-check')).toBe(false)
  expect(await isAllowed('ruvo-shared', '#ui')).toBe(true)
  expect(await isAllowed('ruvo-shared', '#common')).toBe(false)
  expect(await isAllowed('framework', '#ui')).toBe(false)
  expect(await isAllowed('ruvo-common', '../../simulator/lab')).toBe(false)
})
