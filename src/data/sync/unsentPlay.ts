import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';

const KEY = 'com.save.unsent';
/** Number of recorded actions since the game was started. */
let actionCount = 0;
/** True while `ignoreDuring` runs. */
let isIgnoring = false;

/** Stores on the device whether there is progress that the server has not received yet. */
export const unsentPlay = {
  get exists(): boolean {
    return PrefUtils.getBool(KEY);
  },

  /** Number of actions until now. An upload that is sent now contains all of them. */
  get recordedActions(): number {
    return actionCount;
  },

  /** Call this after an action of the player that must not be lost. It marks the progress as unsent. */
  recordAction(): void {
    if (isIgnoring) return;
    actionCount++;
    storeFlag(true);
  },

  /**
   * Runs `act` without counting its changes as actions of the player. Use this for changes that the game makes by
   * itself on each device, such as daily resets and the last rewards of an event run.
   */
  ignoreDuring<Result>(act: () => Result): Result {
    const before = isIgnoring;
    isIgnoring = true;
    try {
      return act();
    } finally {
      isIgnoring = before;
    }
  },

  /**
   * Marks all progress as sent, unless there were more than `upTo` actions. Call this after an upload, or when a save
   * from the server has replaced the progress.
   */
  markSent(upTo = actionCount): void {
    if (upTo === actionCount) storeFlag(false);
  },
};

function storeFlag(isUnsent: boolean): void {
  if (isUnsent === unsentPlay.exists) return;
  try {
    PrefUtils.setBool(KEY, isUnsent);
  } catch (error) {
    Logger.info('It could not be stored whether there is unsent progress.', error);
  }
}
