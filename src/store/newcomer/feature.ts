import type { Feature } from '#common/Feature';
import { SDKManager } from '#platform/SDKManager';

/** Needed only on hosts that sell a pack for new players themselves, such as WeChat. */
export const feature: Feature = { concerns: () => SDKManager.Plugin.isEnable() };
