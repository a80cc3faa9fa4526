import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, it, vi } from 'vitest'
import type { VNode } from 'vue'
import { writeTempFile } from '@/platform/files'
import { heldReply } from '@/testing/fakeServer'
import { ensureImageCached } from '@/utils/imageCache'
import CacheImage from '../CacheImage/CacheImage.vue'
import VyImageLoading from './vy-image-loading.vue'

const copies = vi.hoisted(() => new Map<string, string>())

vi.mock('@/utils/imageCache', () => ({
  getCachedImagePathSync: (url: string) => copies.get(url) ?? '',
  ensureImageCached: vi.fn(async (url: string) => copies.get(url) ?? url),
  removeCachedImage: (url: string) => copies.delete(url),
}))

/** Every picture is in view unless a test says otherwise. */
let isInView = true
beforeEach(() => {
  isInView = true
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      constructor(readonly hear: (entries: object[]) => void) {}
      observe = (target: Element) => this.hear([{ target, isIntersecting: isInView }])
      unobserve() {}
    },
  )
})

const AS_JPEG = '?imageMogr2/format/jpg'

it.each([
  [
    'a fallback',
    { imageUrl: 'blob:a', fallbackUrl: 'https://s/b' },
    ['blob:a', 'https://s/b', `https://s/b${AS_JPEG}`],
  ],
  ['a lost local file', { imageUrl: '_tmp/a.jpg', fallbackUrl: 'blob:b' }, ['blob:b']],
  ['a saved copy', { imageUrl: 'https://s/c' }, ['blob:copy', 'https://s/c', `https://s/c${AS_JPEG}`]],
  ['a HEIC picture', { imageUrl: 'https://s/a.HEIC' }, [`https://s/a.HEIC${AS_JPEG}`]],
])('tries each address of %s once, then gives up', async (_, props, addresses) => {
  copies.set('https://s/c', 'blob:copy')
  const view = mount(VyImageLoading, { props })
  for (const address of addresses) {
    await flushPromises()
    expect(view.get('img').attributes('src')).toBe(address)
    await view.get('img').trigger('error')
  }
  expect(view.classes()).toContain('is-failed')
})

it('asks for no picture that is far from the view', async () => {
  vi.mocked(ensureImageCached).mockClear()
  isInView = false
  const view = mount(VyImageLoading, { props: { imageUrl: 'https://s/far' } })
  await flushPromises()
  expect(view.get('img').attributes('src')).toBeUndefined()
  expect(ensureImageCached).not.toHaveBeenCalled()
})

it('reports an error of an avatar only when the address itself fails', async () => {
  copies.set('https://s/me', 'blob:copy')
  const view = mount(CacheImage, { props: { src: 'https://s/me' } })
  await flushPromises()
  await view.trigger('error')
  expect([view.attributes('src'), copies.has('https://s/me')]).toEqual(['https://s/me', false])
  expect(view.emitted('error')).toBeUndefined()
  await view.trigger('error')
  expect(view.emitted('error')).toHaveLength(1)
})

it('never goes blank between the address and its downloaded copy', async () => {
  vi.spyOn(URL, 'createObjectURL').mockReturnValue('blob:copy')
  vi.mocked(ensureImageCached).mockImplementationOnce(() => writeTempFile(new Blob(), 'a.jpg'))
  const shown = new Set<string | null>()
  const note = ({ el }: VNode) => shown.add(el?.getAttribute('src'))
  mount(CacheImage, { props: { src: 'https://s/a', onVnodeMounted: note, onVnodeUpdated: note } })
  await flushPromises()
  expect([...shown]).toEqual(['https://s/a', 'blob:copy'])
})

it('ignores the download of an address that it no longer shows', async () => {
  const download = heldReply()
  vi.mocked(ensureImageCached).mockImplementationOnce(() => download.reply.then(String))
  const view = mount(CacheImage, { props: { src: 'https://s/old' } })
  await view.setProps({ src: 'https://s/new' })
  download.release('blob:old')
  await flushPromises()
  expect(view.attributes('src')).toBe('https://s/new')
})
