import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import type { Track } from '../PassReward';
import { BasePassCardItems } from './BasePassCardItems';
import type { ShownProgress } from './ShownProgressStore';

const PRIORITY_WHILE_MOVING = 1_000_000;

/** Data of `ClimbList` that its rows need. */
export interface ClimbState {
  readonly shown: ShownProgress;
  isHeld(index: number, track: Track): boolean;
}

/** One level of a pass in `ClimbList`, with its rewards and the progress to the next level. */
export class ClimbRow extends BasePassCardItems {
  constructor(
    page: BaseView,
    rules: BasePassCardViewController,
    private readonly state: ClimbState,
  ) {
    super(page, rules);
  }

  override resetUI(shownLevels: number): void {
    for (const cell of this.cells) cell.isHeld = this.state.isHeld(this.index, cell.track);
    super.resetUI(shownLevels);
    const isCurrent = this.index === shownLevels - 1;
    const isLast = this.index === this.rules.showModels.length - 1;
    this.setNodeActive('speed_tip', isCurrent && !isLast);
    if (!isCurrent) return;
    const [has, needed] = this.pointsInLevel(this.state.shown.exp);
    this.setText('speed_value', `${has}/${needed}`);
    this.showProgress(this.share(this.state.shown.exp));
  }

  /**
   * Animates the bar of this level to the current points. By default, it starts at the points that the player saw last.
   */
  async fill(seconds: number, from = this.share(this.state.shown.exp)): Promise<void> {
    const to = this.share(this.rules.getAllPassCardExp());
    await tween(this.boundNode)
      .progress(seconds, (ratio) => this.showProgress(from + (to - from) * ratio))
      .finished();
  }

  async moveRewards(to: Point): Promise<void> {
    const row = this.boundNode.parent;
    // Draws this row above the others while its rewards move over them.
    if (row) row.priority += PRIORITY_WHILE_MOVING;
    await Promise.all(this.cells.filter(({ isHeld }) => isHeld).map((cell) => cell.moveRewards(to)));
    if (row?.isValid) row.priority -= PRIORITY_WHILE_MOVING;
  }

  /** Returns how many of the points count towards the next level, and how many the next level needs. */
  private pointsInLevel(points: number): readonly [has: number, needed: number] {
    const level = this.index + 1;
    return [Math.max(0, points - this.rules.getTargetByLevel(level)), this.rules.getLevelNeedValue(level)];
  }

  private share(points: number): number {
    const [has, needed] = this.pointsInLevel(points);
    return needed > 0 ? Math.min(1, has / needed) : 1;
  }
}
