import { inject } from 'vue'
import { onPullDownRefresh, usePage, usePullDown } from '@/platform/pages'
import { sheetBodyKey } from '../vy-sheet/sheetBody'

/** On a page the list takes the page's pull-down. In a sheet it has its own, which it must draw. */
export function useListPullDown(refresh: () => unknown) {
  const sheetBody = inject(sheetBodyKey, undefined)
  if (sheetBody) return usePullDown(sheetBody, refresh)
  usePage().enablePullDown()
  onPullDownRefresh(refresh)
}
