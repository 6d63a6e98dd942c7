/** `extra` of the player who made the last point of a shared goal. */
export const LAST = '1';

interface Sharer {
  readonly userId: string;
  /** The moment of each of his points. */
  readonly points?: readonly number[];
}

/** What each has of a shared goal at a moment: the first points count, and those that come after the last one do not. */
export function sharesOf<Each extends Sharer>(all: readonly Each[], goal: number, until: number) {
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
      extra: each.userId === last ? LAST : '',
    };
  });
}
