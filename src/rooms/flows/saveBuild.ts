import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { dispatchUnclaimedChange } from '#common/rewards/unclaimedChanged';
import { PropsModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Logger } from '#framework/host/Logger';
import type { RoomObjectModel } from '../config/RoomDefines';

/**
 * Saves a build in one synchronous step. `unlock` pays for the furniture and saves it as built. Then the player gets
 * experience and the reward. Returns false if nothing has changed.
 */
export function saveBuild(row: RoomObjectModel, rewardId: string | undefined, unlock: () => boolean): boolean {
  const save = PlayerManager.instance?.userData;
  if (!save || !unlock()) {
    Logger.info(`数据端解锁部件校验失败: ${row.id}`);
    return false;
  }
  try {
    save.resData.addResource(ResourceType.Exp, row.xpreward, {
      getType: GetType.None,
      price: 0,
      isNotShowAnimation: true,
    });
    grantReward(rewardId);
  } catch (error) {
    Logger.error(`${row.id} is built, but granting its rewards failed.`, error);
  }
  PlayerManager.sync();
  return true;
}

/** Grants everything that a bundle contains. If the reward is an item instead, adds it to the received items. */
function grantReward(rewardId: string | undefined): void {
  if (!rewardId) return;
  if (PropsModel.getModelById(rewardId)) {
    FunctionsUtils.takePbRewards(FunctionsUtils.convertConfigPropsToPbDatas(rewardId), GetType.BuildRoom);
    return;
  }
  PlayerManager.instance?.userData.unclaimedData.addItem(rewardId, GetType.BuildRoom);
  dispatchUnclaimedChange();
}
