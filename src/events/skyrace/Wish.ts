import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { SkyData } from './SkyData';

const isSame = (a: RewardItem, b: RewardItem): boolean => a.type === b.type && a.itemId === b.itemId;
const isCard = ({ type }: RewardItem): boolean => type === Kind.REWARD_TYPE_CARD;

/**
 * A wish in the balloon race. The player gets one star for free and can buy the others. The server grants the chosen
 * star when the save contains it, and the others when they are paid.
 */
export class Wish {
  private drawnStars: { readonly bundle: string; readonly stars: readonly RewardItem[] } = { bundle: '', stars: [] };

  constructor(private readonly record: () => SkyData | undefined) {}

  get isOpen(): boolean {
    return (this.record()?.wishPropId ?? '') !== '';
  }

  /** Rewards in the stars. A random card can change when the game restarts. */
  get stars(): readonly RewardItem[] {
    const bundle = this.record()?.wishPropId ?? '';
    if (this.drawnStars.bundle === bundle) return this.drawnStars.stars;
    const stars = bundleOf(bundle).flatMap((each) =>
      FunctionsUtils.parseRandomMatchCardRewardToStaticCardRewards(each),
    );
    const card = this.keptRewards.find(isCard);
    const place = card ? stars.findIndex(isCard) : -1;
    if (card && place >= 0) stars[place] = card;
    this.drawnStars = { bundle, stars };
    return stars;
  }

  /** The star that the player has chosen, followed by those that the player has bought. */
  get keptRewards(): readonly RewardItem[] {
    return this.record()?.rewards ?? [];
  }

  /** Type of the chosen reward for reports. */
  get kind(): 'power' | 'diamond' | 'card' {
    const type = this.keptRewards[0]?.type;
    if (type === Kind.REWARD_TYPE_POWER) return 'power';
    return type === Kind.REWARD_TYPE_DIAMOND ? 'diamond' : 'card';
  }

  /**
   * Rewards that the player can still buy. If two stars have the same reward and the player has one of them, the other
   * one is still for sale.
   */
  get rewardsForSale(): readonly RewardItem[] {
    const kept = [...this.keptRewards];
    return this.stars.filter((star) => {
      const i = kept.findIndex((each) => isSame(each, star));
      if (i >= 0) kept.splice(i, 1);
      return i < 0;
    });
  }

  /** Starts a wish with the rewards of a bundle, or ends the current wish if `bundle` is ''. */
  open(bundle: string): void {
    Object.assign(this.record() ?? {}, { wishPropId: bundle, rewards: [] });
    this.drawnStars = { bundle: '', stars: [] };
  }

  /** Chooses a star. Returns false if the player has already chosen one. */
  choose(star: number): boolean {
    const record = this.record();
    const reward = this.stars[star];
    if (!record || !reward || record.rewards.length) return false;
    record.rewards = [reward];
    if (!isCard(reward)) this.replaceOwnedCard();
    PlayerManager.sync();
    return true;
  }

  /** Adds bought rewards to the stars of their wish. Returns false if this wish has ended. */
  keepBought(rewards: readonly RewardItem[]): boolean {
    const record = this.record();
    const kinds = (list: readonly RewardItem[]) => list.map(({ type, amount }) => `${type}:${amount}`).join();
    const isOfWish = record?.rewards.length === 1 && this.isOpen && kinds(rewards) === kinds(this.rewardsForSale);
    if (isOfWish) record.rewards = [...record.rewards, ...rewards];
    return isOfWish;
  }

  /** Ends the wish and returns its chosen and bought rewards. Call it only after the server has seen them in the save. */
  end(): readonly RewardItem[] {
    const { keptRewards } = this;
    if (!this.isOpen) return [];
    this.open('');
    PlayerManager.sync();
    return keptRewards;
  }

  /** Ends a wish without a chosen star. Returns its bundle, or '' if there is no such wish. */
  endUnchosen(): string {
    const bundle = this.keptRewards.length ? '' : (this.record()?.wishPropId ?? '');
    if (bundle) this.open('');
    return bundle;
  }

  /** Replaces the card that is for sale by one that the player does not have yet, if there is one. */
  private replaceOwnedCard(): void {
    const { bundle, stars } = this.drawnStars;
    const level = bundleOf(bundle).find(({ type }) => type === Kind.REWARD_TYPE_RANDOM_MATCH_CARD)?.itemId;
    const itemId = level && Entry.getController('CardController')?.randomMatchCardNotGot(Number(level));
    const place = stars.findIndex(isCard);
    if (itemId) this.drawnStars = { bundle, stars: stars.map((each, i) => (i === place ? { ...each, itemId } : each)) };
  }
}

const bundleOf = (id: string): readonly RewardItem[] => FunctionsUtils.convertConfigPropsToPbDatas(id);
