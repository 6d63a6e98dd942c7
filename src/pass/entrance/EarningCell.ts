import { EventCell } from '#activity/kit/EventCell';
import { isInBoard } from '#activity/popups/where';
import type { Point } from '#engine/math';
import type { EventName } from '#framework/GameEnum';
import { TaskView } from '#tasks/bar/TaskView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { followPass, type PassFollower } from './followPass';

/**
 * An event among the orders that counts what it is played with. Each piece that energy has earned flies in, and is a
 * point of the pass when it has arrived.
 */
export abstract class EarningCell extends EventCell {
  /** Tells of each change of the count. */
  protected abstract readonly changed: typeof EventName.UP_SHELL_VALUE | typeof EventName.UP_STUFF_VALUE;
  /** The template of what flies in. */
  protected abstract readonly thing: string;
  protected abstract get passRules(): BasePassCardViewController | undefined;
  protected abstract get count(): number;
  private pass: PassFollower | undefined;
  /** The latest one on its way: its point of the pass counts when it is here. */
  private flight: Promise<void> = Promise.resolve();

  override onInit(): void {
    this.pass = followPass(this, () => this.passRules, { fly: () => this.flight });
    super.onInit();
    this.addEventListener(this.changed, ({ isShowAnimation, worldPoint }) => {
      if (isShowAnimation && worldPoint && isInBoard()) this.flight = this.take(worldPoint);
      else this.refresh();
    });
  }

  protected refresh(): void {
    this.showCount();
    this.pass?.refresh();
  }

  protected showCount(): void {
    this.setNodeActive('reddot', this.count > 0);
    this.setText('value', this.count);
  }

  /** One has come in. */
  protected onArrived(): void {}

  private async take(from: Point): Promise<void> {
    await TaskView.instantiate?.srollToLeft();
    await this.animateArrival(this.thing, from);
    if (!this.isValid()) return;
    this.showCount();
    this.onArrived();
  }
}
