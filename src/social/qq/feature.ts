import type { Feature } from '#common/Feature';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

/** What QQ offers around the game. */
export const feature: Feature = {
  concerns: () => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ,
};
