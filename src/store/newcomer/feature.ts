import type { Feature } from '#common/Feature';
import { SDKManager } from '#platform/SDKManager';

/**
 * The code of this folder is loaded only if the host sells a pack for new players in its own window, as WeChat does.
 */
export const feature: Feature = { concerns: () => SDKManager.Plugin.isEnable() };
