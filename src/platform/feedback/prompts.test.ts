import { expect, it } from 'vitest'
import { defineComponent, nextTick } from 'vue'
import { createPage } from '../pages/page'
import { stack } from '../pages/stack'
import { registerPages } from '../pages/table'
import { previewImages, showActionSheet, showModal } from './prompts'

registerPages({ entry: '/login', defaults: {}, routes: new Map(), loaders: {}, translate: String })

async function open(url: string) {
  stack.value = [{ page: createPage(url), component: defineComponent({}) }]
  await nextTick()
}

it('closes photos and menus with their page, and the questions that wait when the login page opens', async () => {
  await open('/order')
  const answers: Record<string, unknown> = {}
  const note = (name: string, asked: Promise<unknown>) =>
    void asked.then((answer) => (answers[name] = answer))
  note('photo', previewImages(['a.jpg']))
  note('menu', showActionSheet(['Camera', 'Album']))
  for (const content of ['Delete?', 'Sign in?']) note(content, showModal({ content }))

  await open('/chat')
  expect(answers).toStrictEqual({ photo: undefined, menu: null })
  await open('/login')
  expect(answers).toStrictEqual({ photo: undefined, menu: null, 'Delete?': false, 'Sign in?': false })
})
