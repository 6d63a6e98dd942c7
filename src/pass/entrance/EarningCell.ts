import { EventCell } from '#activity/kit/widgets/EventCell';
import { isInBoard } from '#activity/playerLocation';
import type { Point } from '#engine/math';
import type { EventName } from '#framework/constants/GameEnum';
import { TaskView } from '#tasks/bar/TaskView';
import type { BasePassCardViewController } from '../BasePassCardViewController';
import { followPass, type PassFollower } from './followPass';

/** Base class for order bar cells that show a resource of an event, such as shells, and the progress of its pass. */
export abstract class EarningCell extends EventCell {
  /** Name of the event that reports the amount of the resource. */
  protected abstract readonly changeEvent: typeof EventName.UP_SHELL_VALUE | typeof EventName.UP_STUFF_VALUE;
  /** Name of the prefab that moves to the cell when the player gets the resource. */
  protected abstract readonly itemPrefab: string;
  protected abstract get passRules(): BasePassCardViewController | undefined;
  protected abstract get count(): number;
  private pass: PassFollower | undefined;
  /** Latest animation of the resource. The progress bar of the pass is animated after it. */
  private latestAnimation: Promise<void> = Promise.resolve();

  override onInit(): void {
    this.pass = followPass(this, () => this.passRules, { animateIcons: () => this.latestAnimation });
    super.onInit();
    this.addEventListener(this.changeEvent, ({ isShowAnimation, worldPoint }) => {
      if (isShowAnimation && worldPoint && isInBoard()) this.latestAnimation = this.animateItem(worldPoint);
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

  /** Called when the animation of the resource has ended. */
  protected onArrived(): void {}

  private async animateItem(from: Point): Promise<void> {
    await TaskView.instantiate?.srollToLeft();
    await this.animateArrival(this.itemPrefab, from);
    if (!this.isValid()) return;
    this.showCount();
    this.onArrived();
  }
}
