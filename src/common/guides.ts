import { Entry } from '#framework/Entry';

export const guideManager = () => Entry.getManager('GuideManager');

/**
 * Offers a guide its chance; true when it has started. "checkStoreGuide" offers the guide "StoreChecker"; any guide can
 * also be offered by its own name.
 */
export const startGuide = (trigger: string): boolean => Entry.getStatic('GuideTrigger')?.offer(trigger) ?? false;

/** For what a guide gives as it starts: once, though it may have to start anew. */
export function giveWithGuide(give: () => void): void {
  if (!guideManager()?.isBegunAnew) give();
}
