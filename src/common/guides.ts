import { Entry } from '#framework/Entry';

export const guideManager = () => Entry.getManager('GuideManager');

/** Offers a guide its chance; true when it has started. "checkStoreGuide" offers the guide "StoreChecker". */
export const startGuide = (trigger: string): boolean => Entry.getStatic('GuideTrigger')?.offer(trigger) ?? false;
