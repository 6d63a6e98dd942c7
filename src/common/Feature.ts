import type { UserDataModel } from '#data/UserDataModel';
import { Moment } from '#framework/Moment';

/**
 * What the "feature.ts" of a folder above the shell exports as `feature`. The rest of the folder is downloaded when it
 * first concerns the player; this file is there from the start, so it imports only types of its own folder.
 */
export interface Feature {
  /**
   * Asked after the login and every few seconds of play until it says yes. A level before something opens is the right
   * time: the rules are there then when it does.
   */
  concerns(save: UserDataModel): boolean;
}

/** For what comes with each login: it need not wait for the save, and loads while that is on its way. */
export const everybody = (): boolean => true;

/** Code has come during play, and its controllers run: whoever asks for classes by name only once looks again. */
export const featuresLoaded = new Moment(['TaskManager']);
