/** As much of a player's name as has room, never half a sign. */
export function shortenName(name: string, most: number, more = '...'): string {
  if (name.length <= most) return name;
  const cut = /[\ud800-\udbff]/.test(name.charAt(most - 1)) ? most - 1 : most;
  return name.slice(0, cut) + more;
}
