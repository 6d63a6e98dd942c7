import type { EventPlay } from '#activity/testing/EventPlayContext';
import { Entry } from '#framework/Entry';

/** All of it comes from the board: what the other team does only the server knows. */
export const play: EventPlay = () => {
  const { catchCount = 0, scorePool = 0 } = Entry.getController('FireflyController')?.record ?? {};
  return { fireflies: catchCount, pool: scorePool };
};
