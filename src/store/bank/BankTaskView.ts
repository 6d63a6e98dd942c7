/*
 * Shows the amount, price and fill of the piggy bank in a cell, and answers each progress event
 * with a plain redraw or an animation. `onProgressUpdate` makes this choice, and `showGain` plays
 * the gains one after another, with room for a single waiting one. `countUp` runs from the value
 * shown last to the current one, so it also covers orders whose own animation was skipped. The
 * request to open the window comes only after the last animation.
 */
import { BoardController } from '#board/registry/BoardController';
import type { Prefab } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { Skeleton } from '#engine/components/Skeleton';
import type { Point } from '#engine/math';
import { tween } from '#engine/Tween';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { ForwardCell } from '#tasks/bar/ForwardCell';
import { animateGems } from './animateGems';
import type { BankController, BankProgressInfo } from './BankController';
import { BankTriggerType } from './BankViewController';
import { GainRule } from './GainRule';
import { pigHit, pigIdle } from './savings';

const TEMPLATE = 'remote/-bank/banktask/bank_task_view';
const COUNT_SECONDS = 0.8;

/** How to show the diamonds that one order adds. */
interface Gain {
  /** World position of the order. */
  readonly from: Point;
  /** True if the piggy bank was already full, so that the order added nothing. */
  readonly isLost: boolean;
  /** Why the window may open after the animation. undefined if it may not. */
  readonly windowTrigger: BankTriggerType | undefined;
}

/** The cell of the piggy bank, to the right of the orders. Animates the diamonds that an order adds. */
@registerClass('BankTaskView')
export class BankTaskView extends ForwardCell<typeof TEMPLATE> {
  private readonly rule = new GainRule();
  /** The latest order whose animation has not started yet. */
  private next: Gain | undefined;
  /**
   * The number that the label shows or is counting to. It can be behind the real value until the
   * next `countUp` or `refresh`.
   */
  private shownValue = 0;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync(TEMPLATE);
  }

  override onInit(): void {
    this.addClickEventListener(this.boundNode, () =>
      Entry.getController('BankViewController')?.displayView({ triggerType: BankTriggerType.TASK }),
    );
    this.addEventListener(EventName.BANK_PROGRESS_UPDATE, (info) => this.onProgressUpdate(info));
    this.refresh();
  }

  /**
   * Releases the prefab under the same path that `loadPrefab` uses.
   */
  override onDestroy(): void {
    Entry.getManager(AssetsManager)?.releaseAsset(TEMPLATE, 'prefab');
  }

  private get rules(): BankController | undefined {
    return Entry.getController('BankController');
  }

  private onProgressUpdate(info?: BankProgressInfo): void {
    if (!info?.showWindow) {
      // A redraw during an animation would already show the final value and leave nothing for
      // `countUp` to count.
      if (!this.isAnimating) this.refresh();
      return;
    }
    const progress = this.rules?.getProgress() ?? 0;
    const trigger = this.rule.triggerOf(info, progress);
    if (trigger === undefined) return;
    const isFull = progress >= 1;
    const windowTrigger = info.showBankView || isFull ? trigger : undefined;
    // With a limit of 500, the order that reaches 500 has `isFirstLimit` set and is animated as a
    // gain. The next order also finds a progress of 1, but without that flag, so it counts as
    // lost.
    const gain = { from: info.startPosition, isLost: isFull && !info.isFirstLimit, windowTrigger };
    // Only the cell of the board that is currently in use animates. A cell of another board just
    // takes over the new values.
    if (this.boardType === BoardController.curBoardType) void this.showGain(gain);
    else this.refresh();
  }

  protected refresh(): void {
    const { bankValue = 0, limitScore = 0, price = 0 } = this.rules ?? {};
    const progress = this.rules?.getProgress() ?? 0;
    // Has to change together with the label, because the next count starts from this value.
    this.shownValue = bankValue;
    this.setText('price', `￥${price}`);
    this.setText('value_label', `${bankValue}/${limitScore}`);
    const share = this.getComponentWithName('progress', ProgressBar);
    if (share) share.progress = progress;
    this.getComponentWithName('pig', Skeleton)?.setAnimation(pigIdle(progress), true);
  }

  /**
   * Animates the diamonds of an order. If more orders are completed during the animation, animates the latest of them
   * next.
   */
  private async showGain(gain: Gain): Promise<void> {
    // Stored before the check below, so that a loop that is already running finds it.
    this.next = gain;
    if (this.isAnimating) return;
    let windowTrigger: BankTriggerType | undefined;
    await this.showInFront(async () => {
      while (this.next && this.isValid()) {
        const shown: Gain = this.next;
        // Cleared before the wait, so that a gain arriving meanwhile is kept. If orders B and C
        // come during the animation of A, C replaces B, and the loop plays A and then C, whose
        // count includes the diamonds of B.
        this.next = undefined;
        windowTrigger = shown.windowTrigger;
        await this.showGainAnimation(shown);
      }
    });
    // Uses the trigger of the gain that was shown last. If that one has none, no window is
    // requested, even if an earlier gain had one.
    if (windowTrigger !== undefined) Entry.getController('BankViewController')?.tryAutoShowView(windowTrigger);
  }

  private async showGainAnimation({ from, isLost }: Gain): Promise<void> {
    if (!isLost) {
      animateGems(from, this.boundNode.worldPosition);
      void this.getComponentWithName('pig', Skeleton)?.play(pigHit(this.rules?.getProgress() ?? 0));
      await delayPromise(1);
      // The cell may have been destroyed during the second of waiting.
      if (this.isValid()) await this.countUp();
    }
    await delayPromise(0.5);
  }

  private async countUp(): Promise<void> {
    const { bankValue = 0, limitScore = 0 } = this.rules ?? {};
    const label = this.getNodeWithName('value_label');
    const counter = label && (label.getComponent(LabelChangeAnimation) ?? label.addComponent(LabelChangeAnimation));
    const formatter = (value: number) => `${value}/${limitScore}`;
    // Not awaited, because the bar below moves for the same time and its tween determines when
    // this method ends.
    void counter?.playAnimationWithInfo({ from: this.shownValue, to: bankValue, duration: COUNT_SECONDS, formatter });
    this.shownValue = bankValue;
    const share = this.getComponentWithName('progress', ProgressBar);
    if (share)
      await tween(share)
        .to(COUNT_SECONDS, { progress: this.rules?.getProgress() ?? 0 })
        .finished();
  }
}
