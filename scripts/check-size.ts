import { BUDGET_KB, measureStartUp } from './startUpSize.ts'

const { sizes, total } = await measureStartUp()

console.log(`Start-up JavaScript: ${total.toFixed(1)} kB gzip of ${BUDGET_KB} kB, the language tables aside`)
if (total > BUDGET_KB) {
  for (const { fileName, kB } of sizes) console.log(`${kB.toFixed(1).padStart(8)} kB  ${fileName}`)
  process.exitCode = 1
}
