export interface WindowStyle {
  /** A text, or a text key between percent signs. */
  navigationBarTitleText?: string
  /** "custom" pages draw their own header. */
  navigationStyle?: 'default' | 'custom'
  enablePullDownRefresh?: boolean
  bounce?: 'none'
  /** A button at the right of the title bar; the page gives it its action with `setTitleButton`. */
  titleNView?: { text: string }
}
