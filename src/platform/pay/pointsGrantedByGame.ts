import { EnPayPointType as Point } from '#schema/pb';

/** The server does not put these goods into the save: they wait in a record that only their feature understands. */
export const POINTS_GRANTED_BY_GAME: readonly number[] = [Point.PIGGY_BANK, Point.WISH_GIFT];
