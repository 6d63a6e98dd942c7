import { EventCell } from '#activity/kit/EventCell';
import { isInBoard } from '#activity/popups/where';
import { guideManager } from '#common/guides';
import type { Point } from '#engine/math';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { followPass, type PassFollower } from '#pass/entrance/followPass';
import { TaskView } from '#tasks/bar/TaskView';
import type { GoddessDayController } from './GoddessDayController';

interface ShellChange {
  /** One was earned on the board, there. */
  readonly isShowAnimation: boolean;
  readonly worldPoint?: Point;
}

/** The guide that leads to the wheel. */
export const WAY = 'GoddessDayEnterChecker';

/** The wheel among the orders: how many shells there are, and how far its pass is. */
@registerClass('GoddessDayEntrance')
export class GoddessDayEntrance extends EventCell {
  protected readonly template = 'remote/-activity/-goddessday/entrance/goddess_day_entrance';
  private pass: PassFollower | undefined;
  /** The latest shell on its way: its point of the pass counts when it is here. */
  private flight: Promise<void> = Promise.resolve();

  protected get rules(): GoddessDayController | undefined {
    return Entry.getController('GoddessDayController');
  }

  override onInit(): void {
    this.pass = followPass(this, () => Entry.getController('GoddessDayPassViewController'), { fly: () => this.flight });
    super.onInit();
    this.addEventListener(EventName.UP_SHELL_VALUE, ({ isShowAnimation, worldPoint }: ShellChange) => {
      if (isShowAnimation && worldPoint && isInBoard()) this.flight = this.take(worldPoint);
      else this.refresh();
    });
  }

  protected openPage(): void {
    Entry.getController('GoddessDayViewController')?.enter();
  }

  protected refresh(): void {
    this.showShells();
    this.pass?.refresh();
  }

  private showShells(): void {
    const { shells = 0, isFull = false } = this.rules ?? {};
    this.setNodeActive('reddot', shells > 0);
    this.setText('value', shells);
    this.setNodeActive('max', isFull);
  }

  private async take(from: Point): Promise<void> {
    await TaskView.instantiate?.srollToLeft();
    await this.flyIn('add_shell', from);
    if (!this.isValid()) return;
    this.showShells();
    this.showTheWay();
  }

  /** With a shell in hand the player is led to the wheel, once. */
  private showTheWay(): void {
    const { rules } = this;
    const guides = guideManager();
    if (!rules || !guides || rules.isInvited) return;
    if (guides.isGuideCheckerExecuted(WAY) || guides.checkGuideAndExecute(WAY)) rules.invite();
  }
}
