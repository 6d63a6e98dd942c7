/*
 * Makes the feature apply when the platform reports its type as QQ; without a platform it does not
 * apply.
 */
import type { Feature } from '#common/Feature';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';

/** Loaded only on QQ. */
export const feature: Feature = {
  concerns: () => PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ,
};
