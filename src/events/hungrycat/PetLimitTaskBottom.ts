import type { Prefab } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { TaskBottom } from '#tasks/cells/TaskBottom';

const TEMPLATE = 'remote/-pet/order/pet_limit_task_bottom';
/** The cat of the cast gives all of them. */
const CAT = 'NPC5';
/** What it thinks of wobbles: so many degrees one after another. */
const WOBBLE = [-10, 17, -12, 7, -4, 2] as const;

/** The cell of the cat's own order, with the time that it waits. */
@registerClass('PetLimitTaskBottom')
export class PetLimitTaskBottom extends TaskBottom {
  private shownEnd = 0;
  private clocks: readonly number[] = [];

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override get customer(): string {
    return super.customer;
  }

  override set customer(_name: string) {
    super.customer = CAT;
  }

  /** Server seconds; 0 without a deadline. */
  get taskEndTime(): number {
    return (this.task && this.taskHandler?.getTaskLimitedTimeData(this.task)?.timestamp) ?? 0;
  }

  override updateView(): void {
    super.updateView();
    // The button for a ready order takes the place of the time.
    this.setNodeActive('pet_limit_task_countdown', !this.isReady && !this.isAnimating);
    this.followTime();
  }

  override stopAnim(): void {
    super.stopAnim();
    this.stopTime();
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

  private followTime(): void {
    const { task, taskEndTime: end } = this;
    const left = end - TickManager.timestamp;
    if (!task || (left > 0 && end === this.shownEnd)) return;
    this.stopTime();
    if (left <= 0) {
      if (!this.isAnimating) this.onTimeoutHandler?.(task);
      return;
    }
    this.shownEnd = end;
    this.wobble();
    const show = () => {
      const seconds = Math.max(0, end - TickManager.timestamp - 1);
      this.setText('countdown', TickManager.formatTimeWithoutUnit(seconds));
    };
    show();
    this.clocks = [this.loopCall(1, 1, show), this.delayCall(left, () => this.followTime())];
  }

  private stopTime(): void {
    for (const timer of this.clocks) this.timerManager?.cancel(timer);
    this.clocks = [];
    this.shownEnd = 0;
  }

  private wobble(): void {
    const wish = this.getNodeWithName('wish');
    if (!wish) return;
    engine.tweens.stopAllByTarget(wish);
    const round = tween(wish).delay(2);
    for (const angle of WOBBLE) round.by(0.3, { angle });
    round.repeatForever().start();
  }
}
