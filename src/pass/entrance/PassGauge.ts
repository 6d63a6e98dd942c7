import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { clamp } from '#engine/math';
import { tween } from '#engine/Tween';
import type { ChildView } from '#framework/views/ChildView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { PassStanding } from '../PassProgress';

/** Minimum length of the bar when it is not empty, so that it stays visible. */
const MIN_PROGRESS = 0.08;
const COUNT_SECONDS = 1;
const BAR = 'main$ProgressBar|UITransform';

/** Shows the progress of a pass in an order bar cell. */
export class PassGauge {
  /** Progress at the last `refresh()`. In contrast, `points` also changes while the bar is animated. */
  private shown: PassStanding | undefined;
  private points = 0;

  constructor(private readonly view: ChildView) {}

  refresh(rules: BasePassCardViewController | undefined): void {
    if (!rules) return;
    const standing = rules.passCardDisplayData;
    this.shown = standing;
    this.points = standing.currentExp;
    const bar = this.view.getComponentWithName(BAR, ProgressBar);
    if (bar) bar.progress = barProgress(standing.progress);
    this.view.setText('level$Label', rules.shownLevel);
    this.view.setText('progress$Label', `${standing.currentExp}/${standing.needExp}`);
  }

  /** World position of the end of the bar's filled part, or of the cell if it has no bar. */
  get barEnd(): Point {
    const bar = this.view.getNodeWithName('bar$UITransform');
    return bar?.parent?.toWorld({ x: bar.x + bar.width, y: bar.y }) ?? this.view.boundNode.worldPosition;
  }

  /** Animates the bar to the current points, at most to its end. */
  async countUp(rules: BasePassCardViewController | undefined): Promise<void> {
    const { shown } = this;
    const bar = this.view.getComponentWithName(BAR, ProgressBar);
    if (!rules || !shown || !bar) return;
    const { needExp } = shown;
    const from = this.points;
    const target = Math.min(needExp, rules.getAllPassCardExp() - rules.getTargetByLevel(shown.level - 1));
    // Stops the previous animation, because more points may have arrived.
    engine.tweens.stopAllByTarget(bar);
    await tween(bar)
      .progress(COUNT_SECONDS, (ratio) => {
        this.points = from + (target - from) * ratio;
        bar.progress = barProgress(needExp > 0 ? this.points / needExp : 1);
        this.view.setText('progress$Label', `${Math.floor(this.points)}/${needExp}`);
      })
      .finished();
  }
}

const barProgress = (progress: number): number => (progress > 0 ? clamp(progress, MIN_PROGRESS, 1) : 0);
