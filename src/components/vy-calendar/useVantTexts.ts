import { Locale } from 'vant'
import { watch, type Ref } from 'vue'
import { getLocale, tr } from '@/locales'

/** Gives Vant's calendar its words in the app's language, so that none of Vant's language packs is loaded. */
export function useVantTexts(isOpen: Ref<boolean>) {
  watch(
    [getLocale, isOpen],
    ([locale]) => {
      // The first formatter takes tens of milliseconds, which a page with a closed calendar should not wait for.
      if (!isOpen.value) return
      const weekday = new Intl.DateTimeFormat(locale, { weekday: 'short' })
      const month = new Intl.DateTimeFormat(locale, { year: 'numeric', month: 'long' })
      Locale.use(locale, {
        vanCalendar: {
          start: tr('开始'),
          end: tr('结束'),
          // 1 January 2023 was a Sunday.
          weekdays: Array.from({ length: 7 }, (_, day) => weekday.format(new Date(2023, 0, 1 + day))),
          monthTitle: (year: number, number: number) => month.format(new Date(year, number - 1)),
        },
      })
    },
    { immediate: true },
  )
}
