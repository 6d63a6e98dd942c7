import type { Feature } from '#common/Feature';
import { openedLinks } from '#platform/openedLinks';

/**
 * Needed from level 4, because events can grant cards long before the album opens. Also needed by players who have
 * opened the link of a friend's card.
 */
export const feature: Feature = {
  concerns: ({ level }) => level >= 4 || openedLinks.gifts('card').length > 0,
};
