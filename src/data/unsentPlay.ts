import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'com.save.unsent';
/** On this page. */
let actionCount = 0;
/** True while `ignoreDuring` runs. */
let isIgnoring = false;

/** Remembers, also over a restart, that the server has not got what was played here last. */
export const unsentPlay = {
  get exists(): boolean {
    return PrefUtils.getBool(KEY);
  },

  /** An upload carries what was done before it. */
  get recordedActions(): number {
    return actionCount;
  },

  /** The player has done something that he would miss. */
  recordAction(): void {
    if (isIgnoring) return;
    actionCount++;
    storeFlag(true);
  },

  /**
   * Runs `act`, whose changes don't count as play, because the game makes them by itself on any device. Use it for all
   * that the game grants or takes without the player: settlements, ended runs, daily resets.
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

  /** The server has, or has replaced, what was done up to then. */
  markSent(upTo = actionCount): void {
    if (upTo === actionCount) storeFlag(false);
  },
};

function storeFlag(isUnsent: boolean): void {
  if (isUnsent === unsentPlay.exists) return;
  try {
    PrefUtils.setBool(KEY, isUnsent);
  } catch (error) {
    Logger.info('That play has not been sent is not remembered here.', error);
  }
}
