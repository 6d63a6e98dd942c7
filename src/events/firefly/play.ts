import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Only returns the counters. The bot gets its fireflies while it plays on the main board. */
export const play: EventPlay = () => {
  const { catchCount = 0, scorePool = 0 } = Entry.getController('FireflyController')?.record ?? {};
  return { fireflies: catchCount, pool: scorePool };
};
