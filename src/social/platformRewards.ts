import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserPlayerDataModel } from '#data/parts/UserPlayerDataModel';
import { EventName } from '#framework/constants/GameEnum';
import { dispatch } from '#framework/hooks/EventManager';
import type { RewardItem } from '#schema/pb';

/** Rewards for using features of a platform, such as reminders. The values are ids of reward bundles. */
const BUNDLES = {
  wechatReminders: '230210',
  douyinReminders: '230215',
  douyinSidebar: '230213',
  coupons: '230903',
  qqDesktop: '230212',
  qqSign: '230213',
  qqShare: '230214',
  qqMessages: '230215',
} as const;

export type PlatformReward = keyof typeof BUNDLES;

export const rewardItemsOf = (reward: PlatformReward): readonly RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(BUNDLES[reward]);

/** Changes fields of the player's data and saves them. Also updates the entrances, which can depend on these fields. */
export function savePlayerFields(fields: Partial<UserPlayerDataModel>): void {
  Object.assign(PlayerManager.instance?.userData.playerData ?? {}, fields);
  PlayerManager.sync();
  dispatch(EventName.UPDATE_BUTTONS);
}

/**
 * Grants a reward and shows it. `fields` are fields of the player's data that record the claim. The same save contains
 * both, so the reward is never granted twice. The caller checks that the player has not claimed it before.
 */
export function grantPlatformReward(
  reward: PlatformReward,
  source: GetType,
  fields: Partial<UserPlayerDataModel>,
): void {
  const rewards = rewardItemsOf(reward);
  FunctionsUtils.takePbRewards(rewards, source);
  savePlayerFields(fields);
  FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
}
