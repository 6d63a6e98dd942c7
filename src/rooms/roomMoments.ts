import { Question } from '#framework/Question';
import type { RoomObjectModel } from './config/RoomDefines';

/**
 * Asked before a build is paid: an event that gives something for it claims that from its server first, and answers
 * whether the build may go on.
 */
export const mayBuild = new Question<[row: RoomObjectModel, rewardId: string | undefined], Promise<boolean>>(
  Promise.resolve(true),
  ['LoverRaffleController'],
);
