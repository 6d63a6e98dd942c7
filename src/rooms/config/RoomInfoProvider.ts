/*
 * Directs questions about the player's room to the controller of the module in use. Importing it
 * attaches two handlers: one keeps `currentGameModule` up to date, and the other reports the
 * player as busy during a build.
 */
import { isPlayerBusy } from '#board/boardMoments';
import { moduleChanged } from '#common/tabs/moduleChanged';
import { PlayerManager } from '#data/PlayerManager';
import { GameModule } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { loverEvent } from './loverEvent';
import { RoomConfigController } from './RoomConfigController';

/** Tells in which room the player is, which currency is used there, and what is already built. */
export class RoomInfoProvider {
  static currentGameModule = GameModule.Main;

  static get currentRoomViewController() {
    return RoomInfoProvider.getRoomViewController(RoomInfoProvider.currentGameModule);
  }

  /**
   * Modules other than these two have no room page, which makes `getRoomId` return an empty
   * string.
   */
  static getRoomViewController(module: GameModule) {
    if (module === GameModule.Main) return Entry.getController('RoomViewController');
    return module === GameModule.Cup ? Entry.getController('CupRoomViewController') : undefined;
  }

  static getRoomId(module: GameModule): string {
    return RoomInfoProvider.getRoomViewController(module)?.roomId ?? '';
  }

  /**
   * Returns the currency for building. In the room of an event, this is the event's currency while the event is open.
   */
  static getBuildStar(module: GameModule, roomId = RoomInfoProvider.getRoomId(module)): ResourceType {
    // Cups are decided first, without looking at the room. In an open event room the result is the
    // row's `resType`, and once the event closes it is `Star` again.
    if (module === GameModule.Cup) return ResourceType.CupStar;
    const room = module === GameModule.Main ? RoomConfigController.getActivityRoomConfig(roomId) : undefined;
    return room && loverEvent()?.isActivityOpenRoom(roomId) ? room.resType : ResourceType.Star;
  }

  /**
   * An omitted `roomId` is passed on as undefined, so the default of `getBuildStar` picks the
   * current room. Without a player the count is 0.
   */
  static getBuildStarCount(module: GameModule, roomId?: string): number {
    return (
      PlayerManager.instance?.userData.resData.getResourceByType(RoomInfoProvider.getBuildStar(module, roomId)) ?? 0
    );
  }

  static getUnlockedObjectIds(module: GameModule): readonly string[] {
    if (module === GameModule.Main) {
      return Entry.getController('RoomViewController')?.sceneData?.allBuiltObjectIds ?? [];
    }
    // Needs `||` rather than `??`, because the left side is `false` for other modules.
    return (module === GameModule.Cup && Entry.getController('CupRoomViewController')?.sceneData?.builtObjects) || [];
  }
}

moduleChanged.attach('RoomInfoProvider', (module) => {
  RoomInfoProvider.currentGameModule = module;
});

// Looks up the controller at the time of the question, so the answer follows module changes.
isPlayerBusy.attach('RoomInfoProvider', () => RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress);
