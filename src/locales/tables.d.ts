/** Built from `catalogues/` by scripts/texts/vitePlugin.ts. */
declare module 'virtual:text-tables' {
  const packed: {
    /** JSON: the last words of the keys, under the dotted path of their group. */
    groups: string
    /** JSON: a language's texts, in the order of those keys; empty where it has none. */
    columns: Record<'zh' | 'ja' | 'en' | 'ko' | 'zh-TW', string>
  }
  export default packed
}
