import { Entry } from '#framework/Entry';

export const guideManager = () => Entry.getManager('GuideManager');

/**
 * Starts a tutorial if it is due. Returns true if it has started.
 * `trigger` is the name of the tutorial, such as "StoreChecker", or a text such as "checkStoreGuide".
 */
export const startGuide = (trigger: string): boolean => Entry.getStatic('GuideTrigger')?.offer(trigger) ?? false;

/**
 * Calls `give`, which grants a gift of the current tutorial. Does nothing if this tutorial has begun before, because
 * the player has the gift already.
 */
export function giveWithGuide(give: () => void): void {
  if (!guideManager()?.isRestarted) give();
}
