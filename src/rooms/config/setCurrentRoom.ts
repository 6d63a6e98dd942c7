import { PlayerManager } from '#data/PlayerManager';
import { GameModule } from '#framework/constants/GameEnum';
import { RoomConfigController } from './RoomConfigController';

/** Saves which room the main game shows, and selects the tables for it. */
export function setCurrentRoom(roomId: string): void {
  PlayerManager.instance?.userData.sceneData.setStayRoomId(roomId);
  RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, roomId);
  PlayerManager.sync();
}
