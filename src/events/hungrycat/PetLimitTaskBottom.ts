import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { TaskBottom } from '#tasks/cells/TaskBottom';

const TEMPLATE = 'remote/-pet/order/pet_limit_task_bottom';
/** The customer that is shown for all orders of the cat. */
const CAT_CUSTOMER = 'NPC5';
/** Rotation steps of the thought bubble in degrees. */
const WOBBLE_ANGLES = [-10, 17, -12, 7, -4, 2] as const;

/** Cell for an order of the cat, with its remaining time. */
@registerClass('PetLimitTaskBottom')
export class PetLimitTaskBottom extends TaskBottom {
  private shownEnd = 0;
  private countdownTimers: readonly number[] = [];

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override get customer(): string {
    return super.customer;
  }

  override set customer(_name: string) {
    super.customer = CAT_CUSTOMER;
  }

  /** Unix time in seconds when the order ends, or 0 without a time limit. */
  get taskEndTime(): number {
    return (this.task && this.taskHandler?.getTaskLimitedTimeData(this.task)?.timestamp) ?? 0;
  }

  override updateView(): void {
    super.updateView();
    // Hides the remaining time if the order can be handed in, because the button for this has the same position.
    this.setNodeActive('pet_limit_task_countdown', !this.isReady && !this.isAnimating);
    this.updateTimers();
  }

  override stopAnim(): void {
    super.stopAnim();
    this.stopTimers();
    const wish = this.getNodeWithName('wish');
    if (!wish) return;
    engine.tweens.stopAllByTarget(wish);
    wish.angle = 0;
  }

  protected override resize(width: number): void {
    super.resize(width);
    const wish = this.getNodeWithName('wish');
    if (wish) wish.x = width / 2 - 40;
  }

  private updateTimers(): void {
    const { task, taskEndTime: end } = this;
    const left = end - TickManager.timestamp;
    if (!task || (left > 0 && end === this.shownEnd)) return;
    this.stopTimers();
    if (left <= 0) {
      if (!this.isAnimating) this.onTimeoutHandler?.(task);
      return;
    }
    this.shownEnd = end;
    this.startWobble();
    const show = () => {
      const seconds = Math.max(0, end - TickManager.timestamp - 1);
      this.setText('countdown', TickManager.formatTimeWithoutUnit(seconds));
    };
    show();
    this.countdownTimers = [this.loopCall(1, 1, show), this.delayCall(left, () => this.updateTimers())];
  }

  private stopTimers(): void {
    for (const timer of this.countdownTimers) this.timerManager?.cancel(timer);
    this.countdownTimers = [];
    this.shownEnd = 0;
  }

  private startWobble(): void {
    const wish = this.getNodeWithName('wish');
    if (!wish) return;
    engine.tweens.stopAllByTarget(wish);
    const round = tween(wish).delay(2);
    for (const angle of WOBBLE_ANGLES) round.by(0.3, { angle });
    round.repeatForever().start();
  }
}
