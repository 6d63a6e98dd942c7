import { Entry } from '#framework/Entry';

interface Guides {
  isCheckerSatisfied(name: string): boolean;
  isExecuteForceGuide(): boolean;
  finishGuideById(id: string): void;
}

export const guideManager = (): Guides | undefined => Entry.getManager('GuideManager');

/** Offers a guide its chance; true when it has started. "checkStoreGuide" offers the guide "StoreChecker". */
export const startGuide = (trigger: string): boolean => Entry.getStatic('GuideTrigger')?.offer(trigger) ?? false;
