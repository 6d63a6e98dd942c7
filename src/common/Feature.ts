import type { UserDataModel } from '#data/UserDataModel';
import { Moment } from '#framework/hooks/Moment';

/**
 * Decides which players need the code of a feature. The file "feature.ts" in the folder of each feature exports such an
 * object as `feature`.
 * "feature.ts" is loaded at the start, the rest of the folder later. So import nothing but types from the same folder.
 */
export interface Feature {
  /**
   * True if the player needs the feature now. Called after the login and every few seconds, until the feature is
   * loaded. Return true one level before the feature opens, so that its code is loaded in time.
   */
  concerns(save: UserDataModel): boolean;
}

/**
 * Use this as `concerns` for a feature that all players need. Its download starts during the login, before the save is
 * loaded.
 */
export const everybody = (): boolean => true;

/**
 * Emitted when features were downloaded during play and their controllers have started. Listeners can now find classes
 * that were missing before.
 */
export const featuresLoaded = new Moment(['TaskManager']);
