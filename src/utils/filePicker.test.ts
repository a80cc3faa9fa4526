/*
 * Feeds the two pickers a mocked system chooser and checks which files they refuse, and with what
 * error.
 */
import { expect, it, vi } from 'vitest'
import { chooseDocument } from '@/platform/documents'
import { pickFile } from './filePicker'
import { chooseFile } from './pageApi'

vi.mock('@/platform/documents')

const choose = (name: string, type = '') =>
  vi.mocked(chooseDocument).mockResolvedValue({ path: 'content://a', name, size: 5, type })

// The first is recognised by its extension alone, the second by its MIME type alone.
it.each([
  ['IMG.HEIC', ''],
  ['clip', 'video/mp4'],
])('refuses %s only where media is excluded', async (name, type) => {
  choose(name, type)
  await expect(pickFile({ excludeMedia: true })).rejects.toMatchObject({ errCode: 'MEDIA_NOT_ALLOWED' })
  expect(await pickFile()).toMatchObject({ fileName: name, fileSize: 5, mimeType: type })
})

// The chooser reports backing out as undefined, not as an error.
it('rejects when the user backs out', async () => {
  vi.mocked(chooseDocument).mockResolvedValue(undefined)
  await expect(chooseFile()).rejects.toMatchObject({ errMsg: 'pickFile:fail cancel' })
})

// The nameless file gets a made-up name without an extension, and a file without one skips the
// check against the list.
it('lets a PDF and a nameless file through the default list, and nothing else', async () => {
  choose('a.PDF')
  expect((await chooseFile()).tempFilePaths).toEqual(['content://a'])
  choose('')
  expect((await chooseFile()).tempFiles[0]?.name).toMatch(/^file_\d+$/)
  choose('a.jpg')
  await expect(chooseFile()).rejects.toMatchObject({ errMsg: 'chooseFile:fail unsupported file type' })
})
