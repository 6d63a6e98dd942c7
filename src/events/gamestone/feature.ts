/*
 * Decides whether a save concerns the gem mine by checking for an event of its type.
 */
import { isEventFor } from '#activity/eventFor';
import type { Feature } from '#common/Feature';
import { EnActivityType } from '#schema/pb';

export const feature: Feature = {
  concerns: (save) => isEventFor(save, EnActivityType.ACTIVITY_TYPE_GAME_STONE),
};
