/*
 * Answers from a save alone whether the sign-in concerns its player, without importing the
 * sign-in's rules or view.
 */
import type { Feature } from '#common/Feature';
import { EnActivityType } from '#schema/pb';
import { isEventFor } from '../eventFor';

export const feature: Feature = {
  concerns: (save) => isEventFor(save, EnActivityType.ACTIVITY_TYPE_SIGN_IN, 10),
};
