import { erpRaces } from './meanwhile/erp.ts'
import { formRaces } from './meanwhile/forms.ts'
import { officeRaces } from './meanwhile/office.ts'
import { pickUpRaces } from './meanwhile/pickUps.ts'
import type { Race } from './meanwhile/race.ts'
import { returnRaces } from './meanwhile/returns.ts'
import { taskRaces } from './meanwhile/tasks.ts'
import { tapSubmit } from './support/formSteps.ts'
import { expect, test } from './support/index.ts'

const races: Race[] = [
  ...pickUpRaces,
  ...returnRaces,
  ...formRaces,
  ...erpRaces,
  ...officeRaces,
  ...taskRaces,
]

for (const { name, account = 'driver', route, call, arrives, says, shows, ...steps } of races) {
  test(name, async ({ app, office }) => {
    test.slow()
    await steps.before?.(office)
    await app.openAs(account, route)
    await app.finishLaunch()
    await steps.fill?.(app)
    await app.settle()
    await app.toasts.readAll()

    await steps.meanwhile(office)
    await (steps.send ?? tapSubmit)(app)

    if (says) await app.expectToast(says)
    if (arrives) expect((await app.lastCall(call)).body).toMatchObject(arrives)
    if (shows) await expect(app.screen).toContainText(shows)
    await app.settle()
    expect(app.calls(call)).toHaveLength(arrives ? 1 : 0)
  })
}
