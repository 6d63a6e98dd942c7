import type { Feature } from '#common/Feature';
import { PlatformManager } from '#platform/PlatformManager';

/**
 * A mail or an event may bring a card long before the album opens. Whoever comes to the game by a friend's card is told at
 * once that it waits for him.
 */
export const feature: Feature = {
  concerns: ({ level }) => level >= 4 || PlatformManager.instance.platform?.getLaunchQuery().activity === 'card',
};
