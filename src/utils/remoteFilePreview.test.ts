/*
 * Checks that a downloaded file is opened only if the page that asked for it is still on top.
 */
import { expect, it, vi } from 'vitest'
import { createPage } from '@/platform/pages/page'
import { stack } from '@/platform/pages/stack'
import { downloadToCache, openFile } from './fileCache'
import { previewRemoteFile } from './remoteFilePreview'

vi.mock('./fileCache', () => ({ downloadToCache: vi.fn(async () => '_doc/a.pdf'), openFile: vi.fn() }))

it('opens no document over a page that has come on top during the download', async () => {
  await previewRemoteFile('https://s/a.pdf')
  expect(openFile).toHaveBeenCalledOnce()

  // The preview notes the top page before its first await, so the new stack on the next line
  // already counts as a change.
  const previewing = previewRemoteFile('https://s/a.pdf')
  stack.value = [{ page: createPage('/pages/mine/index'), component: {} }]
  await previewing
  expect([downloadToCache, openFile].map((step) => vi.mocked(step).mock.calls.length)).toEqual([2, 1])
})
