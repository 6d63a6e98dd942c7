import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import type { RewardItem } from '#schema/pb';
import { registerPopup } from './popups/Popup';

let unseen: readonly RewardItem[] = [];

/** What an event has paid as its run was left: the save has it already, the player sees it at the next quiet moment. */
export function showLater(rewards: readonly RewardItem[]): void {
  unseen = [...unseen, ...rewards];
}

registerPopup('LeftRunsTask', {
  invites: () => false,
  isDue: () => unseen.length > 0,
  run: async () => {
    const rewards = FunctionsUtils.mergeRewardItems(unseen);
    unseen = [];
    await showRewards(rewards);
    return true;
  },
});
