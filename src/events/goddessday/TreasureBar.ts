/*
 * Draws the progress toward one large prize into a node tree: the marks, and the prize with its
 * amount. The count is read from the shared `Treasures` on each call and not stored, so `show`
 * must run again after the count changes, while `latestMarkPosition` and `bounce` follow the new
 * count immediately.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Point } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { Logger } from '#framework/host/Logger';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { showAlternately } from '#shell/rewards/showAlternately';
import type { Treasure } from './GoddessDayArg';
import type { Treasures } from './Treasures';

/** Shows how many conches or corals the player has, and the large prize for them. */
export class TreasureBar {
  constructor(
    private readonly node: Node,
    private readonly kind: Treasure,
    private readonly treasures: Treasures,
  ) {}

  show(): void {
    const count = this.treasures.count(this.kind);
    this.marks.forEach((mark, place) => {
      const [missing, got] = [mark.child('missing'), mark.child('got')];
      // Places count from 0. With a count of 2, places 0 and 1 show `got`, and the others show
      // `missing`.
      if (missing) missing.active = place >= count;
      if (got) got.active = place < count;
    });
    const { reward } = this.treasures.largeReward(this.kind) ?? {};
    // A missing prize row is only logged. The marks are already set at this point.
    if (reward === undefined) Logger.error('女神大奖表配置错误');
    showAlternately(this.node, FunctionsUtils.convertConfigPropsToPbDatas(reward ?? ''), (shownReward) =>
      this.showReward(shownReward),
    );
  }

  private showReward(reward: RewardItem | undefined): void {
    RewardManager.showReward(this.node.child('prize')?.getComponent(Sprite), reward);
    const amount = this.node.child('amount');
    const label = amount?.getComponent(Label);
    if (!amount || !label) return;
    label.text = String(reward?.amount ?? '');
    // The label is hidden for an amount of 1 or a missing reward.
    amount.active = (reward?.amount ?? 0) > 1;
  }

  /** World position of the last collected conch or coral in the bar, or of the bar itself if there is none. */
  get latestMarkPosition(): Point {
    return (this.latestMark ?? this.node).worldPosition;
  }

  async bounce(): Promise<void> {
    const mark = this.latestMark ?? this.marks[0];
    if (mark) await tween(mark).to(0.07, { scale: 0.95 }).to(0.1, { scale: 1 }).finished();
  }

  private get latestMark(): Node | undefined {
    // A count of 0 gives index -1, and thus undefined. The position then falls back to the whole
    // bar, and the bounce to the first mark.
    return this.marks[this.treasures.count(this.kind) - 1];
  }

  private get marks(): readonly Node[] {
    return this.node.child('marks')?.children ?? [];
  }
}
