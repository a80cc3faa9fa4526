// The local back office and, pointed at it with every switch on, the development server.
import { createServer } from 'vite'
import { createSandbox } from '../sandbox/app.ts'
import { demoPassword, type AccountName } from '../sandbox/core/staff.ts'
import { listen } from '../sandbox/listen.ts'
import { sandboxSettings } from '../sandbox/settings.ts'

const SANDBOX_PORT = 38080

/** Windows reserves ports by the hundred, and refuses them with another error than one that is taken. */
const isReserved = (error: unknown) => (error as NodeJS.ErrnoException).code === 'EACCES'

const sandbox = await listen(SANDBOX_PORT, createSandbox).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE' && !isReserved(error)) throw error
  return listen(0, createSandbox)
})
Object.assign(process.env, sandboxSettings(sandbox.origin, { switchesOn: true }))

const server = await createServer({
  logLevel: 'warn',
  optimizeDeps: { entries: ['index.html', 'src/**/*.vue'] },
  server: { watch: { ignored: ['**/.cache/**'] } },
})

/** Vite itself looks only past the ports that are taken. */
async function serve(port: number): Promise<void> {
  try {
    await server.listen(port)
  } catch (error) {
    if (!isReserved(error)) throw error
    await serve(port + 100)
  }
}
await serve(server.config.server.port)

const duties: Record<AccountName, string> = {
  driver: 'takes orders, hands cars over, files forms',
  driver2: 'a second driver',
  driver3: 'a third driver',
  reviewer: 'approves and rejects forms',
  manager: 'dispatches, runs the fleet, changes orders, takes payments',
  clerk: 'books expenses and ERP bills; sees no orders',
  viewer: 'may only read the ERP',
  admin: 'may do everything',
}
const accounts = Object.entries(duties).map(([name, duty]) => `    ${name.padEnd(10)} ${duty}`)
console.log(`
  Mivoland     ${server.resolvedUrls?.local[0]}
  Back office  ${sandbox.origin} (forgets everything when it stops)

  Sign in with the password "${demoPassword}" as
${accounts.join('\n')}
`)
