import { expect, it, vi } from 'vitest'
import { fakeServer, heldReply } from '@/testing/fakeServer'
import { openTestPage } from '@/testing/testPage'
import { useProfile } from './useProfile'

it('keeps what was typed or uploaded while the record was on its way', async () => {
  const { reply, release } = heldReply()
  fakeServer(() => reply)
  const { exposed } = await openTestPage('/pages/mine/info/edit', useProfile)
  Object.assign(exposed.profile.value, { phonenumber: '13912345678', avatar: 'new.png' })
  release({ code: 0, data: { id: 4, nickName: 'Kenta', phonenumber: '', avatar: 'old.png' } })
  await vi.waitFor(() => expect(exposed.profile.value.id).toBe(4))
  expect(exposed.profile.value).toMatchObject({
    nickName: 'Kenta',
    phonenumber: '13912345678',
    avatar: 'new.png',
  })
})
