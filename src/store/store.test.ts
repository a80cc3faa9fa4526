import { defineStore } from 'pinia'
import { expect, it } from 'vitest'
import { createApp, defineComponent, nextTick } from 'vue'
import { installStore, useUserStore } from '.'

it('shows every component the user and the unread count of the modules that exist', async () => {
  const root = document.createElement('div')
  const Badge = defineComponent({
    render() {
      return `${this.user.nick}:${this.$store.getters.unreadCount}:${this.im?.unreadCount}`
    },
  })
  createApp(Badge).use(installStore).mount(root)
  expect(root.textContent).toBe(':0:undefined')

  const useCounter = (id: string) => defineStore(id, { state: () => ({ unreadCount: 1 }) })()
  useUserStore().SET_NICK('Ken')
  useCounter('supportQueue')
  useCounter('im').unreadCount = 3
  await nextTick()
  expect(root.textContent).toBe('Ken:4:3')
})
