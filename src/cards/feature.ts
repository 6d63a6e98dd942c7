import type { Feature } from '#common/Feature';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * Needed from level 4, because events can grant cards long before the album opens. Also needed by players who have
 * opened the link of a friend's card.
 */
export const feature: Feature = {
  concerns: ({ level }) => level >= 4 || PlatformManager.instance.platform?.getLaunchQuery().activity === 'card',
};
