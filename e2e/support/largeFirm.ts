/*
 * Fills a firm with bulk data for journeys through long lists. Reminders and staff are inserted
 * through the office, while cached documents are written straight into the page's IndexedDB. All
 * of them are numbered from 1.
 */
import { demoAccounts, type AccountName } from '../../sandbox/core/staff.ts'
import type { App } from './app.ts'
import type { TestOffice } from './office.ts'

// What a large firm has many of.

export const numbers = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

const reminderTypes = ['urgent', 'urgent,relocation', 'time_change']

/**
 * The remainders spread the rows: number 1 gets order 2 and "urgent,relocation", number 20 gets
 * order 1 and "time_change". Orders stay within 1 to 20.
 */
export const addReminders = (office: TestOffice, account: AccountName, count: number) =>
  office.insert(
    'reminders',
    numbers(count).map((number) => ({
      userId: demoAccounts[account].id,
      orderDbId: 1 + (number % 20),
      reminderType: reminderTypes[number % 3],
      isRead: 1,
    })),
  )

/** Colleagues named "社員 1", "社員 2", …; resolves their ids. */
export async function addStaff(office: TestOffice, count: number) {
  const added = await office.insert(
    'staff',
    numbers(count).map((number) => ({ username: `staff${number}`, nickname: `社員 ${number}` })),
  )
  return added.map(({ id }) => id)
}

/** Documents in the phone's cache, from "1.pdf" on. The app must be open. */
export const addCachedFiles = (app: App, count: number) =>
  app.page.evaluate(
    (names) =>
      new Promise((resolve, reject) => {
        // Without a version this takes the database as it stands; if there were none, it would
        // create one without the "files" store.
        const opening = indexedDB.open('mivoland-files')
        opening.onerror = reject
        opening.onsuccess = () => {
          const transaction = opening.result.transaction('files', 'readwrite')
          names.forEach((name, index) => {
            // Times fall by a millisecond per file, so "1.pdf" is the newest.
            const file = {
              path: `_doc/im_files/7/${name}`,
              content: new Blob([name]),
              modifiedAt: 1e12 - index,
            }
            transaction.objectStore('files').put(file)
          })
          transaction.onabort = reject
          transaction.oncomplete = resolve
        }
      }),
    numbers(count).map((number) => `${number}.pdf`),
  )
