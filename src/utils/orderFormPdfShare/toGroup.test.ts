import { expect, it, vi } from 'vitest'
import { uploadFile } from '@/api/im/uploads'
import { featureFlags } from '@/config'
import { currentToast } from '@/platform/feedback/notices'
import { fakeServer } from '@/testing/fakeServer'
import { removeToken, setToken } from '@/utils/auth'
import { SESSION_EXPIRED } from '@/utils/request'
import { shareFormPdfToOrderGroup } from './toGroup'

vi.mock('@/api/im/uploads')

it('posts no PDF in the name of a user who signed in during its upload', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(featureFlags, 'isFeatureEnabled').mockReturnValue(true)
  const calls = fakeServer(() => ({ code: 0, data: { conversationId: 'c' } }))
  vi.mocked(uploadFile).mockImplementation(async () => {
    removeToken()
    setToken('next')
    return { url: 'https://s/a.pdf', key: 'a.pdf' }
  })
  const form = { formType: 'pickup', formId: 1, orderId: 'A1' }
  const outcome = await shareFormPdfToOrderGroup({ filePath: '_tmp/a.pdf', fileName: 'a.pdf' }, form)
  expect(outcome).toMatchObject({ sharedToGroup: false, shareError: SESSION_EXPIRED })
  expect(currentToast.value).toBeUndefined()
  expect(calls.filter(({ line }) => line.startsWith('POST'))).toEqual([])
})
