/*
 * Turns the results that tests leave as annotations into a printed table, one row each, as soon as
 * a test ends. Tests cannot print rows themselves in order, so they pass each result as JSON text,
 * which is parsed here.
 */
import type { Reporter, TestCase, TestError, TestResult } from '@playwright/test/reporter'
import type { Result } from './results.ts'

/**
 * Keyed by the units of Result; a new unit needs an entry here too.
 */
const DECIMALS = { ms: 0, tasks: 0, photos: 0, kB: 1, '%': 1, px: 1, '×': 2 }

const printRow = (work: string, value: string, budget: string, rest = '') =>
  console.log(`${work.padEnd(56)}${value.padStart(10)}${budget.padStart(10)}  ${rest}`)

function printResult({ work, value, budget, unit, detail = '' }: Result) {
  // Compares the value before rounding: 50.4 ms against a budget of 50 prints as 50 ms and is
  // still missed.
  const verdict = value <= budget ? 'met   ' : 'MISSED'
  printRow(work, `${value.toFixed(DECIMALS[unit])} ${unit}`, `${budget} ${unit}`, `${verdict}  ${detail}`)
}

/** Prints the table. A missed budget is shown, but only a measurement that breaks fails the run. */
export default class TableReporter implements Reporter {
  onBegin() {
    printRow('Work', 'Measured', 'Budget')
  }

  onTestEnd({ title }: TestCase, { annotations, errors }: TestResult) {
    for (const { type, description } of annotations)
      if (type === 'result' && description) printResult(JSON.parse(description))
    for (const error of errors) console.error(`${title}: ${error.stack ?? error.message}`)
  }

  /**
   * Receives errors that belong to no test, such as one in the global set-up.
   */
  onError(error: TestError) {
    console.error(error.stack ?? error.message)
  }
}
