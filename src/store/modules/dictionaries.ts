// Numbers of the content server and what they mean.

const dictionary = (...texts: string[]) => texts.map((text, at) => ({ id: at + 1, text, value: at + 1 }))

export const appDictionaries = {
  genders: dictionary('男', '女', '保密'),
  /** How a link out of the app opens. */
  outer_chains: dictionary('H5-webview', 'H5-browser', 'Applet', '微信小程序'),
  private_chat_message_types: dictionary('文本', '图片', '表情'),
}
