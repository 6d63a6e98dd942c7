import { clamp } from '#engine/math';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';

/** A bar that has not begun still shows its end. */
const LEAST = 0.01;

/** Where the player stands on the pass of a season: its points are counted from the start. */
export function seasonPoints(pass: BasePassCardViewController) {
  const [has, needed] = [pass.passCardValue, pass.activity ? pass.getCurLevelTotalNeed() : 0];
  return {
    words: `${has}/${needed}`,
    /** Of all points that the next level takes. */
    share: needed > 0 ? clamp(has / needed, LEAST, 1) : 1,
    /** Of the way through the level. */
    inLevel: clamp(pass.passCardDisplayData.progress, LEAST, 1),
  };
}
