import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/TimerManager';
import type { RewardItem } from '#schema/pb';

/** Seconds for each. */
const TURN = 1.6;

/** What shows them: a node, or a part of one. */
interface Place {
  readonly isValid: boolean;
}

const timers = new WeakMap<Place, number>();

/** Where there is room for one picture, several gifts show by turns; of a place only the latest wish counts. */
export function showAlternately(
  place: Place | undefined,
  rewards: readonly RewardItem[],
  show: (reward: RewardItem | undefined) => void,
): void {
  if (!place) return;
  const manager = Entry.getManager(TimerManager);
  const stop = () => manager?.cancel(timers.get(place) ?? 0);
  stop();
  timers.delete(place);
  show(rewards[0]);
  if (rewards.length < 2 || !manager) return;
  let turn = 0;
  const next = () => {
    if (place.isValid) show(rewards[++turn % rewards.length]);
    else stop();
  };
  timers.set(place, manager.loopCall(TURN, TURN, next));
}
