const MAX_GROUPS = 10;

/**
 * Returns the numbers of up to ten groups. If there are more, ten of them are chosen at random, spread over the whole
 * range.
 */
export function groupsToChooseFrom(count: number, random = Math.random): number[] {
  const step = Math.max(1, count / MAX_GROUPS);
  const groups: number[] = [];
  for (let i = 0; i < Math.min(count, MAX_GROUPS); i++) {
    const drawn = Math.floor(1 + (i + random()) * step);
    groups.push(Math.max(drawn, (groups.at(-1) ?? 0) + 1));
  }
  return groups;
}
