/** Each emoji's name, label and preview word, in the panel's order. The faces load with the screens that draw them. */
export const EMOJI_WORDS = [
  ['smile', '微笑', 'Smile'],
  ['grin', '呲牙', 'Grin'],
  ['laugh', '开心', 'Happy'],
  ['blush', '害羞', 'Shy'],
  ['love', '喜欢', 'Love'],
  ['cool', '酷酷', 'Cool'],
  ['wink', '眨眼', 'Wink'],
  ['think', '思考', 'Thinking'],
  ['confused', '疑问', 'Confused'],
  ['shock', '惊讶', 'Surprised'],
  ['awkward', '尴尬', 'Awkward'],
  ['sad', '难过', 'Sad'],
  ['cry', '大哭', 'Cry'],
  ['angry', '生气', 'Angry'],
  ['sleep', '困', 'Sleepy'],
  ['ok', '收到', 'OK'],
  ['hug', '抱抱', 'Hug'],
  ['cheer', '加油', 'Cheer'],
  ['proud', '愉快', 'Joyful'],
  ['relief', '放心', 'Relieved'],
  ['wave', '招呼', 'Wave'],
  ['party', '欢迎', 'Welcome'],
  ['kiss', '感谢', 'Thanks'],
  ['star', '点赞', 'Thumbs Up'],
  ['hello', '问好', 'Hello'],
  ['listen', '倾听', 'Listening'],
  ['note', '已记下', 'Noted'],
  ['waiting', '稍等', 'Please Wait'],
  ['check', '核实', 'Checking'],
  ['reply', '回复', 'Replying'],
  ['guide', '指引', 'Guide'],
  ['arrive', '到达', 'Arrived'],
  ['drive', '出发', 'On The Way'],
  ['call', '电话', 'Call'],
  ['notice', '提醒', 'Reminder'],
  ['service', '服务', 'Service'],
  ['sorry', '抱歉', 'Sorry'],
  ['no_problem', '没问题', 'No Problem'],
  ['appreciate', '感谢支持', 'Appreciate'],
  ['followup', '跟进', 'Follow Up'],
  ['urgent', '紧急', 'Urgent'],
  ['safe', '安心', 'Safe'],
  ['map', '定位', 'Map'],
  ['clock', '准时', 'On Time'],
  ['luggage', '行李', 'Luggage'],
  ['driver', '司机', 'Driver'],
  ['weather', '天气', 'Weather'],
  ['confirm', '确认', 'Confirmed'],
] as const

/**
 * The group captures the name with its "qx_" but without the brackets. The expression is global
 * and shared: `replace` starts from the beginning each time, but `test` and `exec` would carry
 * `lastIndex` from one call into the next.
 */
export const IM_EMOJI_CODE_REGEXP = /\[(qx_[a-z0-9_]+)\]/g

/**
 * Keyed by the whole code, brackets included, because `replace` hands its callback the full match:
 * "[qx_no_problem]" becomes "[No Problem]". The label in the middle is skipped. A new name must
 * keep to lower-case letters, digits and underscores, or the expression above never finds its code
 * and the preview shows it raw.
 */
const previews = new Map(EMOJI_WORDS.map(([name, , word]) => [`[qx_${name}]`, `[${word}]`]))

/** A code that the pack does not know stays as written. */
export const replaceEmojiCodesForPreview = (text?: string | null) =>
  (text ?? '').replace(IM_EMOJI_CODE_REGEXP, (code) => previews.get(code) ?? code)
