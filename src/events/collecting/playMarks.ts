import type { EventPlay, EventPlayContext } from '#activity/testing/EventPlayContext';
import type { CollectingController } from './CollectingController';

/**
 * Returns the `play` function for an event with marks. The function does not play. It only reports the progress, such
 * as the number of frenzies.
 */
export function playMarks(event: () => CollectingController | undefined): EventPlay {
  const runs = new WeakMap<EventPlayContext, Readonly<Record<'frenzies' | 'specials', Set<number>>>>();
  return (run) => {
    const { frenzies, specials } = runs.get(run) ?? { frenzies: new Set(), specials: new Set() };
    runs.set(run, { frenzies, specials });
    const { lastBingeTs = 0, lastColorTs = 0, scorePool = 0 } = event()?.record ?? {};
    if (lastBingeTs) frenzies.add(lastBingeTs);
    if (lastColorTs) specials.add(lastColorTs);
    return { pool: scorePool, frenzies: frenzies.size, specials: specials.size };
  };
}
