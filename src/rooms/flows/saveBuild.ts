import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { announceUnclaimed } from '#common/rewards/unclaimedChanged';
import { PropsModel } from '#config/generated/models';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import type { RoomObjectModel } from '../config/RoomDefines';

/**
 * What a build changes in the save, in one step that never waits: `unlock` pays and records it in its module, then the
 * player gets what it brings. False when nothing has changed.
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
    Logger.error(`Somebody failed to hear of the build of ${row.id}.`, error);
  }
  PlayerManager.sync();
  return true;
}

/** A bundle goes to what it holds, an item waits for a place on the board. */
function grantReward(rewardId: string | undefined): void {
  if (!rewardId) return;
  if (PropsModel.getModelById(rewardId)) {
    FunctionsUtils.takePbRewards(FunctionsUtils.convertConfigPropsToPbDatas(rewardId), GetType.BuildRoom);
    return;
  }
  PlayerManager.instance?.userData.unclaimedData.addItem(rewardId, GetType.BuildRoom);
  announceUnclaimed();
}
