import { clamp } from '#engine/math';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';

/** Minimum progress that the bars show, even without points. */
const MIN_PROGRESS = 0.01;

/** Returns the player's progress on the season's pass, as text and for progress bars. */
export function seasonPassProgress(pass: BasePassCardViewController) {
  const [has, needed] = [pass.passCardValue, pass.activity ? pass.getCurLevelTotalNeed() : 0];
  return {
    text: `${has}/${needed}`,
    /** Points since the start of the season, divided by the points needed for the next level. */
    share: needed > 0 ? clamp(has / needed, MIN_PROGRESS, 1) : 1,
    /** Progress between the current level and the next one. */
    levelProgress: clamp(pass.passCardDisplayData.progress, MIN_PROGRESS, 1),
  };
}
