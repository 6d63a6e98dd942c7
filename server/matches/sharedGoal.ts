/** Value of `extra` for the player who made the last point of a shared goal. */
export const LAST_HIT = '1';

interface Sharer {
  readonly userId: string;
  /** Time of each point. */
  readonly points?: readonly number[];
}

/**
 * Returns all players with their number of points for a shared goal at the time `until`. Points after the goal was
 * reached do not count.
 */
export function countShares<Each extends Sharer>(all: readonly Each[], goal: number, until: number) {
  const counted = all
    .flatMap(({ userId, points = [] }) => points.map((time) => ({ userId, time })))
    .filter(({ time }) => Math.floor(time) <= until)
    .sort((a, b) => a.time - b.time || (a.userId < b.userId ? -1 : 1))
    .slice(0, goal);
  const last = counted[goal - 1]?.userId;
  return all.map((each) => {
    const own = counted.filter(({ userId }) => userId === each.userId);
    return {
      ...each,
      value: own.length,
      since: own.at(-1)?.time ?? 0,
      extra: each.userId === last ? LAST_HIT : '',
    };
  });
}
