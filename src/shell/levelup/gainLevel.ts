import { LevelModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { levelGained } from '#data/saveMoments';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { LoginKey } from '#platform/login/ILoginSDKAgent';
import { SDKManager } from '#platform/SDKManager';

/** IDs of the items that the player gets for completing a level. */
export const levelRewards = (completed: number): readonly string[] => [
  ...(LevelModel.getModelById(String(completed))?.reward ?? []),
];

/**
 * Raises the level by one and grants the rewards. Returns the new level, or undefined if the player has too little
 * experience. `callback` is called after the celebration.
 */
export function gainLevel(callback?: (gained: boolean) => void): number | undefined {
  const save = PlayerManager.instance?.userData;
  if (!save?.upgrade()) return undefined;
  const completed = Math.max(1, save.level - 1);
  for (const id of levelRewards(completed)) {
    save.unclaimedData.addItem(id, GetType.LevelUp);
    save.statisticData.addNewMergeItemId(id);
  }
  levelGained.emit(save.level);
  Entry.getManager(EventManager)?.dispatchEvent(EventName.UP_LEVEL);
  reportRole(completed);
  const popup = Entry.getController('UpLevelViewController');
  if (popup) popup.showViewBySelf(callback);
  else callback?.(true);
  return save.level;
}

/** Reports the completed level to login platforms that require it. */
function reportRole(completed: number): void {
  const player = PlayerManager.instance?.userData.playerData;
  if (!player) return;
  for (const agent of SDKManager.Login.agents.values()) {
    if (!agent.needSetRoleInfoWhenLevelUp?.()) continue;
    agent.setGameRoleInfo?.(false, {
      roleID: player.userId,
      nickName: player.nickName,
      level: completed,
      isCreateRole: false,
      time: TickManager.timestamp,
      key: LoginKey.Levelup,
    });
  }
}
