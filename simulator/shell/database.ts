/**
 * Runs a few forms of SQL statement on tables held in memory. execute() tries the patterns in
 * turn, gives the captured parts of the first match to its handler, and returns rows as JSON or
 * else a fixed success text. Tables have to come from createTable(), as no statement form makes
 * one. Failures are thrown as plain strings, not as Error objects.
 */
type Row = Record<string, string>

/**
 * Rows sit inside an object so that a delete can put a new array in place.
 */
const tables = new Map<string, { rows: Row[] }>()

/**
 * Takes off outer spaces and one pair of single quotes, so 'abc' in quotes and a bare abc compare
 * as equal.
 */
const plain = (text: string) => text.trim().replace(/^'(.*)'$/s, '$1')
const column = (name: string) => name.trim().replace(/^.*\./, '')

function table(name: string) {
  const found = tables.get(name)
  if (!found) throw `no such table: ${name}`
  return found
}

/** One condition at most, "column = value". */
function matches(condition = '') {
  // Without a condition each row matches, so a plain delete empties the table.
  if (!condition) return () => true
  const [name, value] = condition.split('=')
  return (row: Row) => row[column(name)] === plain(value)
}

const statements: [RegExp, (...parts: string[]) => unknown][] = [
  [
    /^insert into (\w+) \((.+?)\) values \((.+)\)$/is,
    (name, columns, values) => {
      const given = values.split(',').map(plain)
      table(name).rows.push(Object.fromEntries(columns.split(',').map((key, at) => [column(key), given[at]])))
    },
  ],
  [
    /^delete from (\w+)(?: where (.+))?$/is,
    (name, condition) => {
      const found = table(name)
      const isGone = matches(condition)
      found.rows = found.rows.filter((row) => !isGone(row))
    },
  ],
  [
    /^update (\w+) set (.+?)(?: where (.+))?$/is,
    (name, change, condition) => {
      const [key, value] = change.split('=')
      const changed = table(name).rows.filter(matches(condition))
      // filter() returns the same row objects that the table holds, so writing to them changes the
      // table.
      for (const row of changed) row[column(key)] = plain(value)
    },
  ],
  [
    /^select \* from (\w+)(?: where (.+))?$/is,
    (name, condition) => table(name).rows.filter(matches(condition)),
  ],
]

function execute({ sqlStr }: { sqlStr: string }) {
  for (const [form, run] of statements) {
    const parts = form.exec(sqlStr.trim())
    if (!parts) continue
    const rows = run(...parts.slice(1))
    // An empty selection is still an array and so gives "[]", not the success text.
    return rows ? JSON.stringify(rows) : '操作成功'
  }
  throw `near "${sqlStr.trim().split(' ')[0]}": syntax error`
}

/** A few rows in memory, for the plain statements that the shell's own test page sends. */
export const database = {
  createTable({ tableName }: { tableName: string }) {
    if (tables.has(tableName)) throw `table ${tableName} already exists`
    tables.set(tableName, { rows: [] })
    return '操作成功'
  },
  execSql: execute,
  querySql: execute,
}
