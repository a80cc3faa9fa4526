import { describe, expect, it, vi } from 'vitest'
import { uploadFile } from '@/platform/transfer'
import { fakeServer } from '@/testing/fakeServer'
import { setToken } from '@/utils/auth'
import { optionSelectUser, uploadAvatar } from './userApi'

vi.mock('@/platform/transfer', () => ({ uploadFile: vi.fn() }))

describe('user options', () => {
  const users = [{ id: 3, nickname: 'Ken', deptId: 1 }, { id: 4 }, { name: 'no id' }]
  const ken = { id: 3, userId: 3, value: 3, nickName: 'Ken', nickname: 'Ken', label: 'Ken', deptId: 1 }

  it.each([
    [users, [ken]],
    [
      { list: users, total: 3 },
      { list: [ken], total: 3 },
    ],
  ])('drop users without an id or a name and keep the total', async (data, expected) => {
    fakeServer(() => ({ data }))
    expect(await optionSelectUser()).toEqual({ code: 200, rows: [ken], data: expected, total: 3 })
  })
})

describe('uploadAvatar', () => {
  function upload(status: number, text: string) {
    vi.mocked(uploadFile).mockResolvedValue({ status, text })
    return uploadAvatar({ filePath: '_tmp/a.png' })
  }

  it('gives the new address', async () => {
    setToken({ token: 'T', tenantId: 7 })
    expect(await upload(200, '{"code":"0","data":"/a.png"}')).toEqual({
      code: 200,
      imgUrl: '/a.png',
      url: '/a.png',
    })
    expect(vi.mocked(uploadFile).mock.lastCall?.[0]).toMatchObject({
      field: 'picturefile',
      headers: { 'tenant-id': '7', Authorization: 'Bearer T' },
    })
  })

  it("gives none for a gateway's page", async () => {
    expect(await upload(200, '<html>')).toMatchObject({ url: '' })
  })

  it.each([
    [200, '{"code":401}', { code: 401 }],
    [413, '{"msg":"too large"}', { msg: 'too large' }],
  ])('rejects status %i with the body %j', async (status, text, error) => {
    await expect(upload(status, text)).rejects.toEqual(error)
  })
})
