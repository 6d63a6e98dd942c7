import { EnPayPointType as Point } from '#schema/pb';

/**
 * Purchases whose goods the server does not put into the save. Only the feature that sells them knows where they
 * belong.
 */
export const POINTS_GRANTED_BY_GAME: readonly number[] = [Point.PIGGY_BANK, Point.WISH_GIFT];
