import type { RewardItem } from '#schema/pb';

/** What stands beside a reward's picture: a single thing needs no number. */
export const amountText = (reward: Pick<RewardItem, 'amount'> | undefined): string =>
  reward && reward.amount > 1 ? `×${reward.amount}` : '';
