import { Label } from '#engine/components/Label';
import { ChildView } from '#framework/views/ChildView';
import { TweenUtils } from '#framework/widgets/TweenUtils';

/** Number of lanterns that each team has in a match. */
export const LANTERN_COUNT = 6;

/**
 * Total number of fireflies with which a team has filled lantern `index` (1 or higher). Only approximate for the last
 * lantern, which is full when the team has won.
 */
export const targetOf = (goal: number, index: number): number =>
  Math.min(goal, Math.round(goal / (LANTERN_COUNT - 1)) * index);

/** Index of the lantern that the team is filling now. */
export function lanternOf(goal: number, total: number): number {
  if (total <= 0) return 0;
  const next = Array.from({ length: LANTERN_COUNT - 1 }, (_, i) => i + 1).find(
    (index) => total < targetOf(goal, index),
  );
  return next ?? LANTERN_COUNT - 1;
}

/**
 * One lantern of a team on the match page. It is empty, being filled or full. The lantern that is being filled shows
 * how many fireflies the team has.
 */
export class BottlesItems extends ChildView {
  /** Shows the lantern empty. */
  setBase(): void {
    this.showOnly('base_bottle');
  }

  /** Shows the lantern full. */
  setFall(): void {
    this.showOnly('full_bottle');
  }

  /** Shows the lantern half full, with `total` as the team's number of fireflies. */
  setNow(total: number, isAnimated: boolean): void {
    this.showOnly('ahafe_bottle');
    this.setNodeActive('socre_label', true);
    const label = this.getComponentWithName('socre_label', Label);
    if (label && isAnimated) TweenUtils.labelRollAnimation({ label, endValue: total });
    else this.setText('socre_label', total);
  }

  private showOnly(shown: 'base_bottle' | 'ahafe_bottle' | 'full_bottle'): void {
    for (const name of ['base_bottle', 'ahafe_bottle', 'full_bottle']) this.setNodeActive(name, name === shown);
    this.setNodeActive('socre_label', false);
  }
}
