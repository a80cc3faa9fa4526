import { tr } from '@/locales'
import { hideLoading, showLoading, showModal, showToast } from '@/platform/feedback'

/** Messages and dialogs, carried by every page as `$modal`. */
export const modal = {
  msgError: (text: string) => showToast(text, { icon: 'error' }),
  msgSuccess: (text: string) => showToast(text, { icon: 'success' }),
  showToast: (text: string) => showToast(text),
  loading: (text: string) => showLoading(text),
  closeLoading: () => hideLoading(),

  /** Settles only when the user confirms. */
  confirm: (content: string) =>
    new Promise<void>((resolve) => {
      void showModal({ title: tr('提示'), content, showCancel: true }).then(
        (confirmed) => confirmed && resolve(),
      )
    }),
}
