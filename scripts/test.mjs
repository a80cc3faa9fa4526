// Every check there is: the unit tests and then the journeys, with the static checks running beside them.
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { resolve } from 'node:path'
import { ensureChromium, ensureFonts, ensurePackages } from './bootstrap/install.mjs'
import { run } from './bootstrap/shell.mjs'

const REPORT = resolve('.cache/test-report.json')
// The unit tests' runner colours its output wherever that goes.
const COLOURS = process.stdout.isTTY ? '' : '--no-color'
const tally = { passed: 0, failed: 0 }

/**
 * The verdicts of the static checks, held back while a suite is writing.
 * @type {string[]}
 */
const verdicts = []

function tellVerdicts() {
  for (const verdict of verdicts.splice(0)) console.log(verdict)
}

/** @param {string} script */
async function runCheck(script) {
  const { ok, output } = await run(`npm run --silent ${script}`, { quiet: true })
  verdicts.push(ok ? `ok    ${script}` : `FAIL  ${script}\n${output}`)
  tally[ok ? 'passed' : 'failed']++
}

/**
 * @template Report
 * @param {string} command writes a JSON report to `REPORT`
 * @param {(report: Report) => typeof tally} count
 */
async function runSuite(command, count) {
  rmSync(REPORT, { force: true })
  const { ok } = await run(command, { env: { PLAYWRIGHT_JSON_OUTPUT_FILE: REPORT } })
  const { passed = 0, failed = 0 } = existsSync(REPORT) ? count(JSON.parse(readFileSync(REPORT, 'utf8'))) : {}
  tally.passed += passed
  // A suite can fail outside any test: on a file that does not load, say.
  tally.failed += failed || (ok ? 0 : 1)
}

/** @param {{ numPassedTests: number, numFailedTests: number }} report */
const countUnitTests = (report) => ({ passed: report.numPassedTests, failed: report.numFailedTests })

/** @param {import('@playwright/test/reporter').JSONReport} report */
function countJourneys({ stats, suites }) {
  const builds = suites.filter(({ file }) => file.endsWith('.setup.ts')).flatMap(({ specs }) => specs)
  const built = builds.flatMap(({ tests }) => tests).filter(({ status }) => status === 'expected')
  return { passed: stats.expected - built.length, failed: stats.unexpected }
}

await ensurePackages()
await ensureChromium()
await ensureFonts()

const { scripts } = JSON.parse(readFileSync('package.json', 'utf8'))
const checks = Promise.all(
  Object.keys(scripts)
    .filter((script) => script.startsWith('check:'))
    .map(runCheck),
)
await runSuite(
  `npm run --silent test:unit -- ${COLOURS} --silent=passed-only --reporter dot --reporter json --outputFile "${REPORT}"`,
  countUnitTests,
)
tellVerdicts()
await runSuite('npm run --silent test:e2e -- --reporter dot,json', countJourneys)
await checks
tellVerdicts()

console.log(`\n${tally.passed} passed, ${tally.failed} failed`)
process.exitCode = tally.failed === 0 ? 0 : 1
