import { EnPayPointType as Point } from '#schema/pb';

/** Types of purchases whose goods are added to the save by the game, not by the server. */
export const POINTS_GRANTED_BY_GAME: readonly number[] = [Point.PIGGY_BANK];
