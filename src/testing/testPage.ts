import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { createPinia } from 'pinia'
import { afterEach, beforeEach } from 'vitest'
import { defineComponent, h, type VNode } from 'vue'
import { t, tr } from '@/locales'
import { currentToast } from '@/platform/feedback/notices'
import { createPage, pageKey } from '@/platform/pages/page'
import { storage } from '@/platform/storage'
import { useUserStore } from '@/store'
import { can, setPermissionSource } from '@/utils/permission'

export const grant = (...permissions: string[]) =>
  setPermissionSource(() => ({ permissions, roles: [], menuIds: [] }))

export const toastText = () => currentToast.value?.text

enableAutoUnmount(afterEach)
beforeEach(() => {
  storage.clear()
  currentToast.value = undefined
  grant('*:*:*')
})

/** Runs `setup` in a page opened at `url` by user 4, "Ken", and lets its loads end. */
export async function openTestPage<Exposed>(
  url: string,
  setup: () => Exposed,
  draw?: (exposed: Exposed) => VNode,
) {
  const page = createPage(url)
  const pinia = createPinia()
  useUserStore(pinia).$patch({ userId: 4, nick: 'Ken' })
  let exposed = undefined as Exposed
  const component = defineComponent({
    setup() {
      exposed = setup()
      return () => h('div', [draw?.(exposed)])
    },
    beforeMount() {
      page.isLoaded = true
      void page.emit('onLoad')
    },
  })
  const wrapper = mount(component, {
    global: { plugins: [pinia], provide: { [pageKey]: page }, mocks: { $t: t, $tr: tr, $canAction: can } },
  })
  page.setVisible(true)
  await flushPromises()
  return { exposed, page, wrapper }
}
