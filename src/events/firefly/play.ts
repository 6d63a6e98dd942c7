import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** Only reads the counters, because the fireflies come from playing on the main board. */
export const play: EventPlay = () => {
  const { catchCount = 0, scorePool = 0 } = Entry.getController('FireflyController')?.record ?? {};
  return { fireflies: catchCount, pool: scorePool };
};
