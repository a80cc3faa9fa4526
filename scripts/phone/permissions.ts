export const androidPermissions = [
  'CAMERA',
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
  'POST_NOTIFICATIONS',
  'REQUEST_INSTALL_PACKAGES',
  'READ_EXTERNAL_STORAGE',
  'WRITE_EXTERNAL_STORAGE',
]

/**
 * The last API level that needs a permission. Up to Android 10 the transfer plug-in refuses every upload
 * and download without both of these; up to 12 the file plug-in wants the first to copy a chosen photo.
 */
export const androidPermissionLimits: Record<string, number | undefined> = {
  READ_EXTERNAL_STORAGE: 32,
  WRITE_EXTERNAL_STORAGE: 29,
}

export const iosLanguages = ['en', 'ja', 'ko', 'zh-Hans', 'zh-Hant'] as const

type UsageText = Record<(typeof iosLanguages)[number], string>

const location: UsageText = {
  en: 'Your location is recorded with handovers and reports, and shown on the map.',
  ja: '貸渡・返却や報告の場所を記録し、地図に表示するために位置情報を使用します。',
  ko: '차량 인수·반납과 보고 위치를 기록하고 지도에 표시하기 위해 위치 정보를 사용합니다.',
  'zh-Hans': '用于记录取还车和上报的地点，并在地图上显示您的位置。',
  'zh-Hant': '用於記錄取還車和上報的地點，並在地圖上顯示您的位置。',
}

/** What iOS tells the user when the app first asks for each permission. */
export const iosUsageTexts: Record<string, UsageText> = {
  NSCameraUsageDescription: {
    en: 'The camera takes photos of cars, documents and receipts for your records.',
    ja: '車両、書類、領収書を撮影して記録するためにカメラを使用します。',
    ko: '차량, 서류, 영수증을 촬영하여 기록하기 위해 카메라를 사용합니다.',
    'zh-Hans': '用于拍摄车辆、证件和票据的照片。',
    'zh-Hant': '用於拍攝車輛、證件和票據的照片。',
  },
  NSPhotoLibraryUsageDescription: {
    en: 'Photos you choose are attached to your records and your profile.',
    ja: '選択した写真を記録やプロフィールに添付するために使用します。',
    ko: '선택한 사진을 기록과 프로필에 첨부하기 위해 사용합니다.',
    'zh-Hans': '用于从相册选择照片，添加到表单或设为头像。',
    'zh-Hant': '用於從相簿選擇照片，加入表單或設為頭像。',
  },
  NSPhotoLibraryAddUsageDescription: {
    en: 'Pictures and QR codes you save are added to your photos.',
    ja: '画像やQRコードを写真に保存するために使用します。',
    ko: '이미지와 QR 코드를 사진에 저장하기 위해 사용합니다.',
    'zh-Hans': '用于将图片和二维码保存到相册。',
    'zh-Hant': '用於將圖片和 QR 碼儲存到相簿。',
  },
  NSMicrophoneUsageDescription: {
    en: 'The microphone records voice messages and the sound of videos.',
    ja: '音声メッセージや動画の音声を録音するためにマイクを使用します。',
    ko: '음성 메시지와 동영상의 소리를 녹음하기 위해 마이크를 사용합니다.',
    'zh-Hans': '用于录制语音消息和视频的声音。',
    'zh-Hant': '用於錄製語音訊息和影片的聲音。',
  },
  NSLocationWhenInUseUsageDescription: location,
  // Never asked for, but the App Store wants it of every app that links the location plug-in.
  NSLocationAlwaysAndWhenInUseUsageDescription: location,
}
