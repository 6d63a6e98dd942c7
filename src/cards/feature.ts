import type { Feature } from '#common/Feature';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * Loaded from level 4, because a mail or an event can grant cards long before the album opens. Also loaded if the
 * player came by the link of a friend's card.
 */
export const feature: Feature = {
  concerns: ({ level }) => level >= 4 || PlatformManager.instance.platform?.getLaunchQuery().activity === 'card',
};
