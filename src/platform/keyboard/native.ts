import { Keyboard } from '@capacitor/keyboard'

export const watchNativeKeyboard = (listener: (height: number) => void) =>
  Promise.all([
    Keyboard.addListener('keyboardDidShow', ({ keyboardHeight }) => listener(keyboardHeight)),
    Keyboard.addListener('keyboardWillHide', () => listener(0)),
  ])
