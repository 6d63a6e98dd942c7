import { PackArrayModel } from '#config/generated/models';

/** Multiplier of the reward, by the number of found cards. */
export const MULTIPLE = [1, 2, 4, 5, 6, 8, 10, 15, 20] as const;

/** Rows of the table "packArrays" with lists of the draws that find the hammer. */
const FIRST_DRAWS_ROW = '9990035';
const LATER_DRAWS_ROW = '9990036';

/**
 * Returns lists with one number for each pig: the draw that finds the hammer. One of the lists is chosen at random.
 * `hasBrokenPig` selects the lists for players who have already broken a pig.
 */
export const winningDrawLists = (hasBrokenPig: boolean): readonly (readonly number[])[] =>
  (PackArrayModel.getModelById(hasBrokenPig ? LATER_DRAWS_ROW : FIRST_DRAWS_ROW)?.unlockprice ?? []).map((list) =>
    String(list).split('_').map(Number),
  );
