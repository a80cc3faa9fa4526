import { erpRaces } from './meanwhile/erp.ts'
import { formRaces } from './meanwhile/forms.ts'
import { officeRaces } from './meanwhile/office.ts'
import { pickUpRaces } from './meanwhile/pickUps.ts'
import type { Race } from './meanwhile/race.ts'
import { returnRaces } from './meanwhile/returns.ts'
import { secondSaves } from './meanwhile/secondSaves.ts'
import { taskRaces } from './meanwhile/tasks.ts'
import { tapSubmit } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'

const NETWORK_ERROR = '网络连接异常 请稍后再试!'

const races: Race[] = [
  ...pickUpRaces,
  ...returnRaces,
  ...formRaces,
  ...erpRaces,
  ...officeRaces,
  ...taskRaces,
  ...secondSaves,
]

for (const { name, account = 'driver', route, call, first, arrives, says, shows, ...steps } of races) {
  test(name, async ({ app, office }) => {
    test.slow()
    await steps.before?.(office)
    await app.openAs(account, route)
    await app.finishLaunch()
    await steps.fill?.(app)
    await app.settle()
    await app.toasts.readAll()
    const send = () => (steps.send ?? tapSubmit)(app)

    if (first) {
      await app.fail(call, first, { times: 1 })
      await send()
      await app.expectToast(NETWORK_ERROR)
      await app.settle()
    }
    const earlier = app.calls(call).length
    await steps.meanwhile(office)
    await send()

    if (says) await app.expectToast(says)
    if (arrives) {
      await expect.poll(() => app.calls(call).length).toBeGreaterThan(earlier)
      expect(app.calls(call).at(-1)?.body).toMatchObject(arrives)
    }
    if (shows) await expect(app.screen).toContainText(shows)
    await app.settle()
    expect(app.calls(call)).toHaveLength(earlier + (arrives ? 1 : 0))
  })
}
