import { clamp } from '#engine/math';
import { TipsManager } from '#framework/views/TipsManager';
import { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { PassReward } from '#pass/PassReward';
import type { RewardItem } from '#schema/pb';

/** A bar that has not begun still shows its end. */
const LEAST = 0.01;

/** The pass of a card season. The server counts its points with every box that it opens; levels follow here. */
export abstract class CardSeasonPass extends BasePassCardViewController {
  /** A season that is only announced has nothing to show yet. */
  override get isOnline(): boolean {
    return super.isOnline && !this.activity?.isOnlineButNotOpen();
  }

  /** A page with the rules takes the place of the tour through the levels. */
  override get firstOpen(): boolean {
    return false;
  }

  /** Points are counted from the start of the season. */
  override getCardHasValue(): string {
    return `${this.passCardValue}/${this.activity ? this.getCurLevelTotalNeed() : 0}`;
  }

  /** Of the way to the next level, for the card tab. */
  getProgress(): number {
    return clamp(this.passCardDisplayData.progress, LEAST, 1);
  }

  /** Of all points that the next level takes, as the pass itself shows it. */
  get shareOfPoints(): number {
    const needed = this.getCurLevelTotalNeed();
    return needed > 0 ? clamp(this.passCardValue / needed, LEAST, 1) : 1;
  }

  /** What the next level pays; the golden reward when the player has the pass. */
  getNextLevelReward(): readonly RewardItem[] {
    const next = this.showModels[this.reached];
    const isBought = this.getUnlockStateByType(PassReward.High);
    return next ? this.rewardsOf(next, isBought ? PassReward.High : PassReward.Normal) : [];
  }

  getFinishAll(): boolean {
    return this.reached >= this.showModels.length;
  }

  getNotHasNextRewards(): boolean {
    return this.getFinishAll() && !this.isHasUnGeted();
  }

  override async buyPassCard(payId: string): Promise<boolean> {
    if (this.isOpen) return super.buyPassCard(payId);
    TipsManager.instance?.show('tip_match_end');
    return false;
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    CardBattlepassViewController: CardSeasonPass;
  }
}
