import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import type { RewardItem } from '#schema/pb';

const SECONDS_PER_REWARD = 1.6;

/** A node or component that shows the rewards. */
interface Place {
  readonly isValid: boolean;
}

const timers = new WeakMap<Place, number>();

/**
 * Shows several rewards in turn where there is space for only one. A new call for the same `place` replaces the old
 * one.
 */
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
  timers.set(place, manager.loopCall(SECONDS_PER_REWARD, SECONDS_PER_REWARD, next));
}
