/*
 * Keeps the cell of a race in step with its rules. Status, place and score events lead to
 * `refresh`, which rebuilds the bar, text and medals from the current rules and keeps no state
 * between calls. A score event also starts the float effect first.
 */
import { EventCell } from '#activity/kit/widgets/EventCell';
import { floatUp } from '#activity/kit/widgets/floatUp';
import { SpaceStatus } from '#activity/match/races';
import { ProgressBar } from '#engine/components/ProgressBar';
import { i18nManager } from '#framework/texts/i18nManager';
import type { RaceController } from './RaceController';

const RANKS = [1, 2, 3, 4, 5];

/**
 * Base class for the cell of a race in the order bar. It shows the player's rank as a medal ("medal_1" to "medal_5"),
 * and the score on a progress bar.
 */
export abstract class RaceEntrance extends EventCell {
  protected abstract override get rules(): RaceController | undefined;

  override onInit(): void {
    super.onInit();
    const { events } = this.rules ?? {};
    // Without rules at this point, no listeners are added, and later events do not refresh the
    // cell.
    if (!events) return;
    this.addEventListener(events.statusChange, () => this.refresh());
    this.addEventListener(events.placeChange, () => this.refresh());
    this.addEventListener(events.scoreChange, () => {
      floatUp(this.getNodeWithName('flutter_num'));
      this.refresh();
    });
  }

  protected refresh(): void {
    const { record, target = 0, status, isComplete, place = 0 } = this.rules ?? {};
    const isRacing = status === SpaceStatus.FIGHTING;
    const score = isRacing ? (record?.currentScore ?? 0) : 0;
    const bar = this.getComponentWithName('speed_bg', ProgressBar);
    // A target of 0 would give NaN or Infinity, so the bar stays empty. Score 30 of 120 gives
    // 0.25.
    if (bar) bar.progress = target ? score / target : 0;
    const idleText = i18nManager.getLabel(status === SpaceStatus.MATCHING ? 'race_seeks_rivals' : 'race_go');
    this.setText('score', isComplete ? i18nManager.getLabel('race_prize') : isRacing ? `${score}/${target}` : idleText);
    // Place 0, the default, matches no medal.
    for (const each of RANKS) this.setNodeActive(`medal_${each}`, isRacing && each === place);
    this.setNodeActive('reddot', false);
  }
}
