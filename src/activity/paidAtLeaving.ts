/*
 * Keeps granted rewards in the player's notes until an automatic window can present them.
 * `showLater` appends to `untold`; the registered script is due while that list has entries, and
 * it merges them, empties the list and shows the result.
 */
import { createReward } from '#common/rewards/bundles';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { PlayerManager } from '#data/PlayerManager';
import type { RewardItem } from '#schema/pb';
import { registerPopup } from './popups/Popup';

const notes = () => PlayerManager.instance?.userResData.notes;

/** Remembers granted rewards, so that an automatic window can show them later, even after a restart. */
export function showLater(rewards: readonly RewardItem[]): void {
  const noted = notes();
  const stored = rewards.map(({ type, itemId, amount }) => ({ type, itemId, amount }));
  if (noted) noted.untold = [...noted.untold, ...stored];
}

registerPopup('LeftRunsTask', {
  isInvitation: () => false,
  isDue: () => (notes()?.untold.length ?? 0) > 0,
  run: async () => {
    const noted = notes();
    const untold = noted?.untold.map(({ type, itemId, amount }) => createReward(type, itemId, amount)) ?? [];
    const rewards = FunctionsUtils.mergeRewardItems(untold);
    // Emptied before the window opens, so that the script is not due again for the same rewards.
    if (noted) noted.untold = [];
    PlayerManager.sync();
    await showRewards(rewards);
    return true;
  },
});
