/** The server names its own uploads by a path below the API root. */
export const resolveAvatar = (avatar: string | null | undefined, baseUrl: string) =>
  avatar?.startsWith('/profile') ? baseUrl + avatar : avatar || ''
