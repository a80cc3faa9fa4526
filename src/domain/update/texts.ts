import type { Locale } from '@/locales'

/** Apart from the catalogues, so that it loads only with the update service. */
const texts = {
  title: {
    zh: '发现新版本',
    ja: '新しいバージョンがあります',
    en: 'New Version Available',
    ko: '새 버전이 있습니다',
    'zh-TW': '發現新版本',
  },
  contentLabel: {
    zh: '更新内容',
    ja: '更新内容',
    en: "What's New",
    ko: '업데이트 내용',
    'zh-TW': '更新內容',
  },
  defaultContent: {
    zh: '修复已知问题，提升使用体验',
    ja: '既知の問題を修正し、使いやすさを向上しました',
    en: 'Fixed known issues and improved the experience',
    ko: '알려진 문제를 수정하고 사용 경험을 개선했습니다',
    'zh-TW': '修復已知問題，提升使用體驗',
  },
  updateNow: { zh: '立即更新', ja: '今すぐ更新', en: 'Update Now', ko: '지금 업데이트', 'zh-TW': '立即更新' },
  later: { zh: '暂不更新', ja: '後で', en: 'Later', ko: '나중에', 'zh-TW': '暫不更新' },
  downloading: {
    zh: '下载中 {percent}%',
    ja: 'ダウンロード中 {percent}%',
    en: 'Downloading {percent}%',
    ko: '다운로드 중 {percent}%',
    'zh-TW': '下載中 {percent}%',
  },
  preparingDownload: {
    zh: '准备下载...',
    ja: 'ダウンロードを準備中...',
    en: 'Preparing download...',
    ko: '다운로드 준비 중...',
    'zh-TW': '準備下載...',
  },
  installing: {
    zh: '正在安装...',
    ja: 'インストール中...',
    en: 'Installing...',
    ko: '설치 중...',
    'zh-TW': '正在安裝...',
  },
  restarting: {
    zh: '即将重启...',
    ja: 'まもなく再起動します...',
    en: 'Restarting soon...',
    ko: '곧 다시 시작합니다...',
    'zh-TW': '即將重啟...',
  },
  downloadUrlUnavailable: {
    zh: '下载地址不可用',
    ja: 'ダウンロードURLが利用できません',
    en: 'Download URL unavailable',
    ko: '다운로드 주소를 사용할 수 없습니다',
    'zh-TW': '下載地址不可用',
  },
  appStoreUnavailable: {
    zh: 'AppStore链接不可用',
    ja: 'App Storeリンクが利用できません',
    en: 'App Store link unavailable',
    ko: 'App Store 링크를 사용할 수 없습니다',
    'zh-TW': 'App Store 連結不可用',
  },
  appStoreOpenFailed: {
    zh: '打开AppStore失败',
    ja: 'App Storeを開けませんでした',
    en: 'Failed to open App Store',
    ko: 'App Store를 열지 못했습니다',
    'zh-TW': '開啟 App Store 失敗',
  },
  installFailedRetry: {
    zh: '安装失败，点击重试',
    ja: 'インストールに失敗しました。タップして再試行',
    en: 'Install failed, tap to retry',
    ko: '설치 실패, 눌러서 다시 시도',
    'zh-TW': '安裝失敗，點擊重試',
  },
  downloadFailedRetry: {
    zh: '下载失败，点击重试',
    ja: 'ダウンロードに失敗しました。タップして再試行',
    en: 'Download failed, tap to retry',
    ko: '다운로드 실패, 눌러서 다시 시도',
    'zh-TW': '下載失敗，點擊重試',
  },
} satisfies Record<string, Record<Locale, string>>

export type UpdateTextKey = keyof typeof texts

export const updateText = (key: UpdateTextKey, locale: Locale, percent = 0) =>
  texts[key][locale].replace('{percent}', String(percent))
