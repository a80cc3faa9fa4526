/*
 * Checks the phone's document desk with its plugins and file functions mocked. The code that
 * recognises a cancellation and the one that takes over a picked file stay real, so the tests
 * cover how the desk works with them.
 */
import { Share } from '@capacitor/share'
import { FilePicker } from '@capawesome/capacitor-file-picker'
import { expect, it, vi } from 'vitest'
import { copyFile, removeFile, tempPath, toDevicePath } from '../files'
import { nativeDesk } from './native'

vi.mock('../files')
// Only the platform name is replaced; the rest of the runtime module stays real.
vi.mock('../runtime', async (load) => ({ ...(await load<object>()), platformName: 'ios' }))
vi.mock('@capawesome/capacitor-file-picker', () => ({ FilePicker: { pickFiles: vi.fn() } }))
vi.mock('@capacitor/share', () => ({ Share: { share: vi.fn() } }))

it('takes a dismissed share sheet for no failure, unlike one that would not open', async () => {
  vi.mocked(Share.share).mockRejectedValueOnce(new Error('Share canceled'))
  await expect(nativeDesk.share('_doc/a.pdf')).resolves.toBeUndefined()
  // The two rejections differ in their message alone, and that decides which one is swallowed.
  vi.mocked(Share.share).mockRejectedValueOnce(new Error('Error sharing item'))
  await expect(nativeDesk.share('_doc/a.pdf')).rejects.toThrow('Error sharing item')
})

it("hands over a temporary file on an iPhone, and removes the picker's copy", async () => {
  const copy = 'file:///app/tmp/1/a.pdf'
  const file = { name: 'a.pdf', size: 1, mimeType: 'application/pdf' }
  vi.mocked(FilePicker.pickFiles).mockResolvedValue({ files: [{ ...file, path: copy }] })
  vi.mocked(tempPath).mockReturnValue('_tmp/2.pdf')
  vi.mocked(toDevicePath).mockResolvedValue('file:///app/Library/Caches/_tmp/')
  vi.mocked(copyFile).mockResolvedValue()
  expect(await nativeDesk.choose([])).toMatchObject({ path: '_tmp/2.pdf', name: 'a.pdf' })
  expect(copyFile).toHaveBeenCalledWith(copy, '_tmp/2.pdf')
  // The picker's file goes only after its content has a new path, which is the one handed out.
  expect(removeFile).toHaveBeenCalledWith(copy)
})
