import type { RewardItem } from '#schema/pb';

/** Text beside a reward's picture, such as "×5". Empty if the amount is not above 1. */
export const amountText = (reward: Pick<RewardItem, 'amount'> | undefined): string =>
  reward && reward.amount > 1 ? `×${reward.amount}` : '';
