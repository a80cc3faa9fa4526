/** Turns "王五 [客服 李四]" into "王五". For the label in parentheses there is `stripSupportAgentLabel`. */
export const stripBracketedAgentLabel = (name: string) =>
  name.replace(/\s*\[[^\]]*客服[^\]]*\]\s*/g, '').trim()

/** Routes and replies name a group by its number or by the word. */
export const toChatType = (type: string) => (/^(2|group)$/i.test(type) ? 'group' : 'direct')
