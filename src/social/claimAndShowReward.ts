import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserPlayerDataModel } from '#data/parts/UserPlayerDataModel';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { RewardItem } from '#schema/pb';
import { claimPlatformReward, type PlatformClaimOutcome } from './claimPlatformReward';
import { PLATFORM_REWARDS, type PlatformReward } from './platformRewards';

export const rewardItemsOf = (reward: PlatformReward): readonly RewardItem[] =>
  FunctionsUtils.convertConfigPropsToPbDatas(PLATFORM_REWARDS[reward]);

/** Changes fields of the player's data and saves them. Also updates the entrances, which can depend on these fields. */
export function savePlayerFields(fields: Partial<UserPlayerDataModel>): void {
  Object.assign(PlayerManager.instance?.userData.playerData ?? {}, fields);
  PlayerManager.sync();
  Entry.getManager(EventManager)?.dispatchEvent(EventName.UPDATE_BUTTONS);
}

/**
 * Claims a reward and shows it. `fields` are fields of the save. They record that the player has claimed the reward.
 */
export async function claimAndShowReward(
  reward: PlatformReward,
  source: GetType,
  fields: Partial<UserPlayerDataModel>,
): Promise<PlatformClaimOutcome> {
  const outcome = await claimPlatformReward(reward, source);
  if (outcome === 'failed') return outcome;
  savePlayerFields(fields);
  if (outcome === 'granted') FunctionsUtils.showFullScreenRewardViewWithPbData(rewardItemsOf(reward));
  return outcome;
}
