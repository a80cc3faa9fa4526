import { expect, it, vi } from 'vitest'
import { uploadFile } from '@/platform/transfer'
import { uploadAccidentAttachment } from './accidentApi'

vi.mock('@/platform/transfer')

function upload(text: string) {
  vi.mocked(uploadFile).mockResolvedValue({ status: 200, text })
  return uploadAccidentAttachment({ filePath: 'a.jpg' })
}

it('stores an attachment through the server, by the code in its reply', async () => {
  await expect(uploadAccidentAttachment()).rejects.toThrow('filePath is required')
  expect(uploadFile).not.toHaveBeenCalled()
  await expect(upload('{"code":0,"data":"https://files/a.jpg"}')).resolves.toBe('https://files/a.jpg')
  expect(uploadFile).toHaveBeenCalledWith(
    expect.objectContaining({ fields: { directory: 'images/accident' } }),
  )
  await expect(upload('stored')).resolves.toBe('')
  await expect(upload('{"code":500}')).rejects.toEqual({ code: 500 })
})
