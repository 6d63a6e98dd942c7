/** Returns the key of a group's reward. Without `groupId`, returns the key for the end of a season. */
export const albumClaim = (album: string, groupId = ''): string => `album:${album}:${groupId}`;
