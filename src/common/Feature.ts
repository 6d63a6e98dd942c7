import type { UserDataModel } from '#data/UserDataModel';
import { Moment } from '#framework/Moment';

/**
 * Tells which players need a folder above the shell. Its "feature.ts" exports one as `feature`.
 * "feature.ts" is loaded at the start, the rest of the folder later. So import only types from the same folder.
 */
export interface Feature {
  /**
   * True if the player needs the feature now. Called after the login and every few seconds, until it returns true.
   * Return true one level before the feature opens, so that its code is loaded in time.
   */
  concerns(save: UserDataModel): boolean;
}

/**
 * Use this as `concerns` for a feature that all players need. Its download starts during the login, before the save is
 * loaded.
 */
export const everybody = (): boolean => true;

/**
 * Emitted when features were downloaded during play and their controllers have started. Search for classes by name
 * again.
 */
export const featuresLoaded = new Moment(['TaskManager']);
