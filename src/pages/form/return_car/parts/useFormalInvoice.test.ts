import { expect, test, vi } from 'vitest'
import { featureFlags } from '@/config'
import { blankReturn } from '@/domain/handover/returnCar'
import { fakeServer } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useFormalInvoice } from './useFormalInvoice'

test('a second invoice is offered only after the server has said that there is none', async () => {
  vi.spyOn(featureFlags, 'getDisabledFeatureForAction').mockReturnValue('')
  let answer: unknown = new Error('offline')
  fakeServer(() => {
    if (answer instanceof Error) throw answer
    return { code: 0, data: answer }
  })
  const record = { ...blankReturn(), id: 5, status: 2 }
  const { exposed: formal } = await openTestPage('/return', () => useFormalInvoice(() => record))
  const offerAfter = async (next: unknown) => {
    answer = next
    await formal.reload()
    return [formal.canCreate, formal.hasFailed]
  }

  expect(await offerAfter(new Error('offline'))).toEqual([false, true])
  expect(await offerAfter(null)).toEqual([true, false])
  expect(await offerAfter(new Error('offline'))).toEqual([false, true])
  expect(await offerAfter({ approvalStatus: 0 })).toEqual([false, false])
})
