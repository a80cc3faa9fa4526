import { tr } from '@/locales'

/** The foot's wording in the lists of forms. */
export const loadMoreTexts = () => ({ more: tr('下拉加载'), loading: tr('快速加载中'), end: tr('暂无更多') })
