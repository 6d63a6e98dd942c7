import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'com.save.unsent';
/** Number of player actions since the page was loaded. */
let actionCount = 0;
/** True while `ignoreDuring` runs. */
let isIgnoring = false;

/** Remembers whether the player has done something that the server does not have yet. This is stored on the device. */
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

  /** Call this when the server has received the first `upTo` actions, or when its save has replaced them. */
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
