/** Built from `catalogues/` by scripts/texts/vitePlugin.ts. */
declare module 'virtual:text-tables' {
  export interface PackedTable {
    /** The key of each row, parted by tabs. */
    keys: string
    /** A language's text in each row, parted by tabs; empty where it has none. */
    columns: Record<'zh' | 'ja' | 'en' | 'ko' | 'zh-TW', string>
  }
  /** The named keys, and the entries of the `hardcoded` group without its name. */
  const packed: Record<'base' | 'hardcoded', PackedTable>
  export default packed
}
