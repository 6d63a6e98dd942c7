import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { PlayerManager } from '#data/PlayerManager';
import type { RewardItem } from '#schema/pb';
import { registerPopup } from './popups/Popup';

const data = () => PlayerManager.instance?.userData.activityData;

/** Remembers granted rewards, so that an automatic window can show them later, even after a restart. */
export function showLater(rewards: readonly RewardItem[]): void {
  const events = data();
  if (events) events.untold = [...events.untold, ...rewards];
}

registerPopup('LeftRunsTask', {
  isInvitation: () => false,
  isDue: () => (data()?.untold.length ?? 0) > 0,
  run: async () => {
    const events = data();
    const rewards = FunctionsUtils.mergeRewardItems(events?.untold ?? []);
    if (events) events.untold = [];
    PlayerManager.sync();
    await showRewards(rewards);
    return true;
  },
});
