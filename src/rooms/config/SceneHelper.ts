import { type VipareaModel, VipsceneModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { SceneData } from '#data/parts/SceneData';
import type { UserActivitySceneDataModel } from '#data/parts/UserActivitySceneDataModel';
import type { UserSceneDataModel } from '#data/parts/UserSceneDataModel';
import { GameModule } from '#framework/constants/GameEnum';
import { TickManager } from '#framework/time/TickManager';
import { loverEvent } from './loverEvent';
import { RoomConfigController } from './RoomConfigController';
import type { RoomModel, RoomObjectModel } from './RoomDefines';
import { RoomInfoProvider } from './RoomInfoProvider';

export interface RoomProgress {
  readonly value: number;
  readonly target: number;
}

const save = () => PlayerManager.instance?.userData;

/** Rules for the progress in main rooms and in rooms of events. */
export class SceneHelper {
  static getSceneData(
    roomId = RoomConfigController.curRoomId,
  ): UserSceneDataModel | UserActivitySceneDataModel | undefined {
    return RoomConfigController.isActivityRoom(roomId) ? save()?.activitySceneData : save()?.sceneData;
  }

  static checkRoomCompleted(roomId: string): boolean {
    return SceneHelper.getSceneData(roomId)?.hadRoomCompleted(roomId) ?? false;
  }

  static isRoomUnlocked(roomId = RoomConfigController.curRoomId): boolean {
    if (RoomConfigController.isActivityRoom(roomId)) return SceneHelper.checkActivityRoomUnlocked(roomId);
    return save()?.sceneData.isRoomUnlocked(roomId) ?? false;
  }

  static checkActivityRoomUnlocked(roomId: string): boolean {
    const room = RoomConfigController.getActivityRoomConfig(roomId);
    const record = recordOf(roomId);
    if (!room || !record) return false;
    if (record.allBuiltObjectIds.length > 0) return true;
    const event = loverEvent();
    if (event?.activityRoomId === roomId) {
      if (event.isPlayable) return true;
      if (event.activity?.isOnline() && event.activity.isOnlineButNotOpen()) return false;
    }
    return SceneHelper.checkRoomCompleted(room.exunlockArea) && record.isUnlock;
  }

  /**
   * True if the map can show the room. The room of an event is shown from its `OpenTime` on, or if something is built
   * there.
   */
  static canShowRoom(roomId: string): boolean {
    const room = RoomConfigController.getActivityRoomConfig(roomId);
    return !room || !!recordOf(roomId)?.allBuiltObjectIds.length || TickManager.timestamp >= room.OpenTime;
  }

  static canUnlockActivityRoom(roomId: string): boolean {
    const room = RoomConfigController.getActivityRoomConfig(roomId);
    return (
      room !== undefined && SceneHelper.checkRoomCompleted(room.exunlockArea) && recordOf(roomId)?.isUnlock === false
    );
  }

  static getActivityRoomCanUnlock(roomId: string): boolean {
    return recordOf(roomId)?.isUnlock ?? false;
  }

  static setActivityRoomCanUnlock(roomId: string): void {
    const record = recordOf(roomId);
    if (record) record.isUnlock = true;
  }

  /** Called after a build. The room of an event stays open from now on. */
  static setRoomUnlock(roomId: string): void {
    SceneHelper.setActivityRoomCanUnlock(roomId);
  }

  /**
   * Returns how many stages are built, and how many the room has. For a main room other than the current one, `value`
   * is wrong, because the save lists only the furniture of the current main room.
   */
  static getMainModuleRoomProgress(roomId: string): RoomProgress {
    const built = RoomConfigController.isActivityRoom(roomId) ? recordOf(roomId) : save()?.sceneData;
    return {
      value: built?.allBuiltObjectIds.length ?? 0,
      target: RoomConfigController.getObjectModelsForMainModuleRoom(roomId).length,
    };
  }

  static checkActRoomCanBuild(): boolean {
    const event = loverEvent();
    if (!event?.isPlayable) return false;
    const roomId = event.activityRoomId;
    const stars = RoomInfoProvider.getBuildStarCount(GameModule.Main, roomId);
    const rows = RoomConfigController.getActivityRoomAllObjectConfig(roomId);
    return buildableRows(rows, recordOf(roomId)?.allBuiltObjectIds).some((row) => stars >= row.unlockspecialnum);
  }

  static checkMainRoomCanBuild(): boolean {
    const roomId = RoomConfigController.curMainRoomId;
    const stars = RoomInfoProvider.getBuildStarCount(GameModule.Main, roomId);
    const rows = RoomConfigController.getMainRoomAllObjectConfig(roomId);
    return buildableRows(rows, save()?.sceneData.allBuiltObjectIds).some((row) => stars >= row.unlockMagicnum);
  }

  static checkCurRoomCanBuild(): boolean {
    return RoomInfoProvider.currentRoomViewController?.hasRoomObjectCanUnlock ?? false;
  }

  /** Price of a stage of furniture. In the room of an event, the price can change when the event ends. */
  static getObjectBuildCost(row: RoomObjectModel | undefined): number {
    if (!row) return 0;
    const roomId = String(row.belongArea);
    const special =
      row instanceof VipsceneModel &&
      roomId === RoomConfigController.curRoomId &&
      loverEvent()?.isActivityOpenRoom(roomId);
    return special ? row.unlockspecialnum : row.unlockMagicnum;
  }

  /** Id of the progress reward that the next build in the current room gives. undefined if it gives none. */
  static getNextBuildReward(module: GameModule): string | undefined {
    const row = RoomConfigController.roomModelWithRoomId(module, RoomInfoProvider.getRoomId(module));
    const count = RoomInfoProvider.getUnlockedObjectIds(module).length + 1;
    const step = row?.unlockprogress.indexOf(String(count)) ?? -1;
    return step < 0 ? undefined : SceneHelper.getRoomRewardList(row)[step] || undefined;
  }

  static getRoomRewardList(room: RoomModel | undefined): readonly string[] {
    if (!room) return [];
    const inEvent = () => loverEvent()?.isPlayable && loverEvent()?.activityRoomId === room.id;
    return isActivityRow(room) && !inEvent() ? room.unlockreward2 : room.unlockreward;
  }
}

const isActivityRow = (room: RoomModel): room is VipareaModel => 'unlockreward2' in room;

/** Saved progress in the room of an event. undefined for main rooms. */
const recordOf = (roomId: string): SceneData | undefined => save()?.activitySceneData.getSceneData(roomId);

/** Returns the stages that can be built next, whatever they cost. */
function buildableRows<Row extends RoomObjectModel>(rows: readonly Row[], built: readonly string[] = []): Row[] {
  return rows.filter((row) => !built.includes(row.id) && (!row.unlockType || built.includes(row.unlockType)));
}
