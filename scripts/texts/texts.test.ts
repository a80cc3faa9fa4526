// @vitest-environment node
import { expect, it } from 'vitest'
import { textKeyOf, type Catalogue } from './catalogues.ts'
import { findProblems } from './problems.ts'
import { scanSources } from './usage.ts'

it.each([
  ['车牌号', 'hardcoded.h_1b02e42eb2'],
  ['确认将 ', 'hardcoded.h_b10c12b0f6'],
  ['变速箱油(ミッションオイル)', 'hardcoded.h_transmission_oil'],
  ['login.loginBtn', 'login.loginBtn'],
])('keys %j as %s', (name, key) => expect(textKeyOf(name)).toBe(key))

it('collects texts from templates and scripts', () => {
  const code = `<p :title="$tr('甲')">{{ $t('a.b') }}</p> this.$tr(\n'乙\\n',\n) attr('丙') tr(name) emit('c.d')`
  const usage = scanSources([['a.vue', code]])
  expect([...usage.wanted.keys()]).toEqual(['甲', 'a.b', '乙\n'])
  expect(usage.computed).toEqual(['a.vue'])
})

it.each([
  [`[{ labelKey: 'a.b', right: 'c.d' }].map((row) => t(row.labelKey))`, 'a.ts: "a.b" has no row'],
  [`[{ name: 'a.b' }].map((row) => t(row.name))`, 'a.ts: tr() takes a literal'],
  ['t(`a.${name}`)', 'a.ts: tr() takes a literal'],
])('lets no key without a row slip through %s', (code, problem) => {
  expect(findProblems(new Map(), scanSources([['a.ts', code]]))).toEqual([expect.stringContaining(problem)])
})

const sound = ['約 ', 'About ', '약 ', '約 ']

it.each<[Catalogue, Catalogue, string[]]>([
  [{ '约 ': sound }, { '约 ': sound }, []],
  [{}, {}, ['a.ts: "约 " has no row']],
  [{ '约 ': sound.with(2, '') }, {}, ['a.json: "约 " lacks ko']],
  [
    { '约 ': sound.with(1, 'Ab\tout ') },
    {},
    ['a.json: "约 " has a tab, which parts the texts in the build, in en'],
  ],
  [{ '约 ': sound.with(1, 'About') }, {}, ['a.json: "约 " begins or ends with other blanks in en']],
  [{ '约 ': sound.with(1, '约 ') }, {}, ['a.json: "约 " has Chinese left in en']],
  [{ '约 ': sound.with(2, '약： ') }, {}, ['a.json: "约 " has Chinese left in ko']],
  [{ '约 ': sound }, { '约 ': sound.with(1, 'Some ') }, ['b.json: "约 " disagrees with a.json']],
  [{ '约 ': sound }, { 旧: ['旧', 'Old', '이전', '舊'] }, ['b.json: "旧" is not used']],
])('checks the catalogues %j and %j', (a, b, problems) => {
  const catalogues = new Map(Object.entries({ 'a.json': a, 'b.json': b }))
  expect(findProblems(catalogues, scanSources([['a.ts', `tr('约 ')`]]))).toEqual(problems)
})
