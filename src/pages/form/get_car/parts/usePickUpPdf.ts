import { ref, shallowRef, watch } from 'vue'
import { pdfConfig } from '@/api/form/pdfConfigApi'
import { useDelay } from '@/composables/useDelay'
import { PICK_UP_CONTRACT, type ContractTexts } from '@/domain/handover/contract'
import type { Query } from '@/platform/pages'
import { attempt } from '@/utils/attempt'

const AUTO_DOWNLOAD_DELAY_MS = 500

/** The record's PDF in one of the contract's languages. The hosted page makes it. */
export function usePickUpPdf(openWebForm: (extraQuery: Query) => Promise<void>) {
  const currentLanguage = ref(0)
  const pdfContent = shallowRef<ContractTexts | null>(null)
  /** Never set from the query: the link that the download opens asks for a download again. */
  const autoDownloadMode = ref(false)
  const autoDownloadLang = ref('0')
  const isAwaitingContract = ref(false)
  const after = useDelay()

  async function fetchPdfConfig() {
    // The link works without the contract.
    const { value: reply } = await attempt(pdfConfig(PICK_UP_CONTRACT, { silentErrorToast: true }))
    pdfContent.value = reply?.data ?? null
  }

  const downloadPdf = () => openWebForm({ lang: String(currentLanguage.value) })

  function confirmLanguage({ value }: { value: number }) {
    currentLanguage.value = value
    void downloadPdf()
  }

  /** Starts the download without a tap, once, as soon as the contract has arrived. */
  function triggerAutoDownload() {
    if (!autoDownloadMode.value) return
    autoDownloadMode.value = false
    isAwaitingContract.value = true
  }

  watch([isAwaitingContract, pdfContent], ([isAwaiting, contract]) => {
    if (!isAwaiting || !contract) return
    isAwaitingContract.value = false
    currentLanguage.value = parseInt(autoDownloadLang.value, 10) || 0
    after(AUTO_DOWNLOAD_DELAY_MS, downloadPdf)
  })

  return {
    currentLanguage,
    autoDownloadMode,
    autoDownloadLang,
    fetchPdfConfig,
    confirmLanguage,
    triggerAutoDownload,
  }
}
