/** Whether a text is a web page, also one that begins as XML. */
export const isHtml = (text: string) =>
  /^\s*(<\?xml[^>]*>\s*)?<(!doctype html|!--|html|head|body|meta|title|script)/i.test(text)
