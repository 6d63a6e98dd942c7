import { Logger } from '#framework/Logger';
import { PrefUtils } from '#framework/PrefUtils';

const KEY = 'com.save.unsent';

/** Remembers, also over a restart, that the server has not got what was played here last. */
export const unsentPlay = {
  get exists(): boolean {
    return PrefUtils.getBool(KEY);
  },

  note(isUnsent: boolean): void {
    if (isUnsent === unsentPlay.exists) return;
    try {
      PrefUtils.setBool(KEY, isUnsent);
    } catch (error) {
      Logger.info('That play has not been sent is not remembered here.', error);
    }
  },
};
