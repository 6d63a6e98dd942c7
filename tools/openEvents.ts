import type { LiveEvent } from '#server/World';
import { announced } from '../content/calendar.mjs';

const DAY = 86_400;
/** The calendar comes round after so many days. */
const ROUND = 56;

/** `--event 45,26`: live events by their numbers, as if they had just opened. */
export function openEvents(types = ''): readonly LiveEvent[] | undefined {
  if (!types) return undefined;
  const now = Math.floor(Date.now() / 1000);
  return types.split(',').map((type) => {
    const run = Array.from({ length: ROUND }, (_, day) => announced(day * DAY, 0, { built: [Number(type)] })[0]).find(
      Boolean,
    );
    if (!run) throw new Error(`--event: the calendar (content/events.json) has no event "${type}".`);
    const later = now - run.startTime;
    const windows = ['startTime', 'endTime', 'startShowTime', 'endShowTime'] as const;
    return { ...run, ...Object.fromEntries(windows.map((each) => [each, run[each] + later])) };
  });
}
