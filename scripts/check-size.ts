/*
 * Prints every start-up size against its budget; one over budget also lists its files and fails
 * the run.
 */
import { measureStartUp } from './startUpSize.ts'

for (const { name, budget, sizes, total } of await measureStartUp()) {
  console.log(`${name}: ${total.toFixed(1)} kB gzip of ${budget} kB`)
  if (total <= budget) continue
  for (const { fileName, kB } of sizes) console.log(`${kB.toFixed(1).padStart(8)} kB  ${fileName}`)
  process.exitCode = 1
}
