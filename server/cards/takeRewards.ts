/*
 * Sorts rewards into two kinds: cards are added to the albums copy by copy, and the rest goes
 * through `addReward`.
 */
import { EnErrorCode } from '#schema/apiMsg';
import { EnRewardType, type RewardItem } from '#schema/pb';
import type { GameTables } from '../GameTables';
import { Refusal } from '../Refusal';
import type { SaveChange } from '../save/SaveChange';
import { Albums } from './Albums';

/** Adds rewards to a save. Unlike `SaveChange.addReward`, it can also add cards. */
export function takeRewards(change: SaveChange, rewards: readonly RewardItem[], tables: GameTables): void {
  const isCard = ({ type }: RewardItem) => type === EnRewardType.REWARD_TYPE_CARD;
  for (const reward of rewards) if (!isCard(reward)) change.addReward(reward);
  const cards = rewards.filter(isCard);
  // The albums are opened only if there is a card to add.
  const albums = cards.length ? new Albums(change, tables) : undefined;
  for (const { itemId, amount } of cards) {
    const card = albums?.card(itemId);
    // The other rewards are already in `change` at this point, so a caller that catches this must
    // not store the change.
    if (!card) throw new Refusal(EnErrorCode.CODE_INVALID_REWARD, `there is no card "${itemId}"`);
    for (let i = 0; i < amount; i++) albums?.add(card);
  }
}
