/** Built from `catalogues/` by scripts/texts/vitePlugin.ts. */
declare module 'virtual:text-tables' {
  interface Group {
    [name: string]: string | Group
  }
  const tables: Record<'zh' | 'ja' | 'en' | 'ko' | 'zh-TW', Group & { hardcoded: Record<string, string> }>
  export default tables
}
