import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import type { ChildView } from '#framework/views/ChildView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassStanding } from '../PassProgress';

/** A little is seen to be something. */
const LEAST = 0.08;
const COUNT = 1;
const BAR = 'main$ProgressBar|UITransform';

/** How far the player is on a pass, as its entrance among the orders shows it. */
export class PassGauge {
  /** As it was drawn last, and how many points of it the bar shows now. */
  private shown: PassStanding | undefined;
  private points = 0;

  constructor(private readonly view: ChildView) {}

  refresh(rules: BasePassCardViewController | undefined): void {
    if (!rules) return;
    const standing = rules.passCardDisplayData;
    this.shown = standing;
    this.points = standing.currentExp;
    const bar = this.view.getComponentWithName(BAR, ProgressBar);
    if (bar) bar.progress = shareOf(standing.progress);
    this.view.setText('level$Label', rules.shownLevel);
    this.view.setText('progress$Label', `${standing.currentExp}/${standing.needExp}`);
  }

  /** The right end of the filled bar, in the world; a cell without a bar itself. */
  get barEnd(): Point {
    const bar = this.view.getNodeWithName('bar$UITransform');
    return bar?.parent?.toWorld({ x: bar.x + bar.width, y: bar.y }) ?? this.view.boundNode.worldPosition;
  }

  /** The bar fills, at most to its end: the next level begins when the pass has shown this one. */
  async countUp(rules: BasePassCardViewController | undefined): Promise<void> {
    const { shown } = this;
    const bar = this.view.getComponentWithName(BAR, ProgressBar);
    if (!rules || !shown || !bar) return;
    const { needExp } = shown;
    const from = this.points;
    const target = Math.min(needExp, rules.getAllPassCardExp() - rules.getTargetByLevel(shown.level - 1));
    // More may have arrived meanwhile.
    engine.tweens.stopAllByTarget(bar);
    await tween(bar)
      .progress(COUNT, (ratio) => {
        this.points = from + (target - from) * ratio;
        bar.progress = shareOf(needExp > 0 ? this.points / needExp : 1);
        this.view.setText('progress$Label', `${Math.floor(this.points)}/${needExp}`);
      })
      .finished();
  }
}

const shareOf = (progress: number): number => (progress > 0 ? Math.min(1, Math.max(LEAST, progress)) : 0);
