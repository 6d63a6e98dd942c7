import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'com.save.unsent';
/** On this page. */
let deeds = 0;
/** The game changes something without the player. */
let isByItself = false;

/** Remembers, also over a restart, that the server has not got what was played here last. */
export const unsentPlay = {
  get exists(): boolean {
    return PrefUtils.getBool(KEY);
  },

  /** An upload carries what was done before it. */
  get deeds(): number {
    return deeds;
  },

  /** The player has done something that he would miss. */
  add(): void {
    if (isByItself) return;
    deeds++;
    note(true);
  },

  /** What `act` gives and takes the game would give and take on any device: nobody has played it. */
  leaveOut(act: () => void): void {
    const before = isByItself;
    isByItself = true;
    try {
      act();
    } finally {
      isByItself = before;
    }
  },

  /** The server has, or has replaced, what was done up to then. */
  settle(upTo = deeds): void {
    if (upTo === deeds) note(false);
  },
};

function note(isUnsent: boolean): void {
  if (isUnsent === unsentPlay.exists) return;
  try {
    PrefUtils.setBool(KEY, isUnsent);
  } catch (error) {
    Logger.info('That play has not been sent is not remembered here.', error);
  }
}
