/** Top to bottom: a layer may import only the layers after it. */
const layers = [
  'shell',
  'plugins',
  'pages',
  'components',
  'composables',
  'store',
  '(utils|api)',
  'domain',
  'locales',
  'platform',
]

/**
 * Test files are exempt from the rules that leave this pattern out of their from side, so a test
 * may import from the layers above it.
 */
const tests = '\\.test\\.ts$'

/**
 * The parentheses matter: handovers-share-one-room reads the matched folder back as $1, so
 * removing the group would break that rule.
 */
const handovers = '^src/pages/form/(get_car|return_car|change)/'

/**
 * Makes one rule for each layer but the first, which has nothing above it. Because slice(1) shifts
 * the index by one, slice(0, index + 1) of the whole list gives just the layers above: for 'pages'
 * the index is 1, and the forbidden part is (shell|plugins). The name drops the pattern signs, so
 * '(utils|api)' becomes utils-api-imports-downwards.
 */
const layerRules = layers.slice(1).map((layer, index) => ({
  name: `${layer.replace(/\W+/g, ' ').trim().replace(' ', '-')}-imports-downwards`,
  severity: 'error',
  from: { path: `^src/${layer}/`, pathNot: tests },
  to: { path: `^src/((${layers.slice(0, index + 1).join('|')})/|main\\.ts|App\\.vue)` },
}))

/**
 * In a to side, $1 and $2 stand for what the groups of from.path matched: under rooms-stay-apart a
 * file in src/pages/form/change/ may import from that folder and from form/parts, but from no
 * other room. The two domain rules work as a pair: the first lets src/pageTable through, the
 * second narrows that to type imports. Rules that tell type imports apart need
 * tsPreCompilationDeps, since such imports vanish on compiling.
 */
export default {
  forbidden: [
    ...layerRules,
    {
      name: 'no-cycles',
      severity: 'error',
      from: {},
      // A cycle that needs a type import to close is gone at run time.
      to: { circular: true, viaOnly: { dependencyTypesNot: ['type-only'] } },
    },
    {
      name: 'testing-is-not-shipped',
      severity: 'error',
      from: { pathNot: [tests, '^src/testing/'] },
      to: { path: '^src/testing/' },
    },
    {
      name: 'domain-is-pure',
      severity: 'error',
      from: { path: '^src/domain/', pathNot: tests },
      to: { path: '^src/|node_modules/(vue|pinia|vant)/', pathNot: '^src/(domain/|locales/|pageTable)' },
    },
    {
      name: 'domain-takes-only-the-types-of-routes',
      severity: 'error',
      from: { path: '^src/domain/', pathNot: tests },
      to: { path: '^src/pageTable', dependencyTypesNot: ['type-only'] },
    },
    {
      name: 'platform-knows-no-app',
      severity: 'error',
      from: { path: '^src/platform/' },
      to: { path: '^src/', pathNot: '^src/platform/' },
    },
    {
      name: 'capacitor-stays-in-platform',
      severity: 'error',
      from: { pathNot: '^src/platform/' },
      to: { path: 'node_modules/@(capacitor|capacitor-community|capawesome|aparajita)/' },
    },
    {
      name: 'areas-stay-apart',
      severity: 'error',
      from: { path: '^src/pages/([^/.]+)' },
      to: { path: '^src/pages/', pathNot: '^src/pages/$1[/.]' },
    },
    {
      // One kind of form from another, and one area of the user's own pages from another.
      name: 'rooms-stay-apart',
      severity: 'error',
      from: { path: '^src/pages/(form|mine)/([^/.]+)', pathNot: [tests, handovers] },
      to: { path: '^src/pages/$1/', pathNot: '^src/pages/$1/($2|parts)[/.]' },
    },
    {
      name: 'handovers-share-one-room',
      severity: 'error',
      from: { path: handovers, pathNot: tests },
      to: { path: '^src/pages/form/', pathNot: '^src/pages/form/($1|handover|parts)/' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    tsPreCompilationDeps: true,
    tsConfig: { fileName: 'tsconfig.base.json' },
    enhancedResolveOptions: { exportsFields: ['exports'], conditionNames: ['import', 'default'] },
  },
}
