/**
 * Shortens a name that has more than `maxLength` characters, and adds `ellipsis`. Never splits the two halves of a
 * character such as an emoji.
 */
export function shortenName(name: string, maxLength: number, ellipsis = '...'): string {
  if (name.length <= maxLength) return name;
  const cut = /[\ud800-\udbff]/.test(name.charAt(maxLength - 1)) ? maxLength - 1 : maxLength;
  return name.slice(0, cut) + ellipsis;
}
