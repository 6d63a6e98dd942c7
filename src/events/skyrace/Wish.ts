import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { EnRewardType as Kind, type RewardItem } from '#schema/pb';
import type { SkyData } from './SkyData';

const isSame = (a: RewardItem, b: RewardItem): boolean => a.type === b.type && a.itemId === b.itemId;
const isCard = ({ type }: RewardItem): boolean => type === Kind.REWARD_TYPE_CARD;

/** A wish on a shooting star: one of its things is free, the others can be bought with it. All of it waits in the save. */
export class Wish {
  private drawn: { readonly bundle: string; readonly stars: readonly RewardItem[] } = { bundle: '', stars: [] };

  constructor(private readonly record: () => SkyData | undefined) {}

  get isOpen(): boolean {
    return (this.record()?.wishPropId ?? '') !== '';
  }

  /** What the stars hold; a card "of three stars" is drawn once for as long as the player looks. */
  get stars(): readonly RewardItem[] {
    const bundle = this.record()?.wishPropId ?? '';
    if (this.drawn.bundle === bundle) return this.drawn.stars;
    const stars = bundleOf(bundle).flatMap((each) =>
      FunctionsUtils.parseRandomMatchCardRewardToStaticCardRewards(each),
    );
    const card = this.kept.find(isCard);
    const place = card ? stars.findIndex(isCard) : -1;
    if (card && place >= 0) stars[place] = card;
    this.drawn = { bundle, stars };
    return stars;
  }

  /** The chosen thing, and what was bought. */
  get kept(): readonly RewardItem[] {
    return this.record()?.rewards ?? [];
  }

  /** What the chosen thing is, as it is reported. */
  get kind(): 'power' | 'diamond' | 'card' {
    const type = this.kept[0]?.type;
    if (type === Kind.REWARD_TYPE_POWER) return 'power';
    return type === Kind.REWARD_TYPE_DIAMOND ? 'diamond' : 'card';
  }

  /** What can still be bought; each kept thing stands for one star. */
  get left(): readonly RewardItem[] {
    const kept = [...this.kept];
    return this.stars.filter((star) => {
      const i = kept.findIndex((each) => isSame(each, star));
      if (i >= 0) kept.splice(i, 1);
      return i < 0;
    });
  }

  /** Another wish begins, or none. */
  open(bundle: string): void {
    Object.assign(this.record() ?? {}, { wishPropId: bundle, rewards: [] });
    this.drawn = { bundle: '', stars: [] };
  }

  /** False when a star was chosen before. */
  choose(star: number): boolean {
    const record = this.record();
    const reward = this.stars[star];
    if (!record || !reward || record.rewards.length) return false;
    record.rewards = [reward];
    if (!isCard(reward)) this.offerMissingCard();
    PlayerManager.sync();
    return true;
  }

  /** Bought things have come. True when they wait with the chosen one; else, without their wish, they are given at once. */
  keep(rewards: readonly RewardItem[]): boolean {
    const record = this.record();
    const kinds = (list: readonly RewardItem[]) => list.map(({ type, amount }) => `${type}:${amount}`).join();
    const isOfWish = record?.rewards.length === 1 && this.isOpen && kinds(rewards) === kinds(this.left);
    if (isOfWish) record.rewards = [...record.rewards, ...rewards];
    else FunctionsUtils.takePbRewards(rewards, GetType.SkyWish);
    return isOfWish;
  }

  /** Gives what is kept and ends the wish, in one step. Whoever has not chosen gets the first star. */
  settle(): readonly RewardItem[] {
    const record = this.record();
    if (!record || !this.isOpen) return [];
    const rewards = record.rewards.length ? record.rewards : this.stars.slice(0, 1);
    this.open('');
    FunctionsUtils.takePbRewards(rewards, GetType.SkyWish);
    PlayerManager.sync();
    return rewards;
  }

  /** Whoever could buy a card shall not find one that he has. */
  private offerMissingCard(): void {
    const { bundle, stars } = this.drawn;
    const level = bundleOf(bundle).find(({ type }) => type === Kind.REWARD_TYPE_RANDOM_MATCH_CARD)?.itemId;
    const itemId = level && Entry.getController('CardController')?.randomMatchCardNotGot(Number(level));
    const place = stars.findIndex(isCard);
    if (itemId) this.drawn = { bundle, stars: stars.map((each, i) => (i === place ? { ...each, itemId } : each)) };
  }
}

const bundleOf = (id: string): readonly RewardItem[] => FunctionsUtils.convertConfigPropsToPbDatas(id);
