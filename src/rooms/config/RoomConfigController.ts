/*
 * Answers questions about rooms from the generated tables in two ways. Lookups through `parsers`
 * depend on `warmUp`, which creates one parser for the main game and one for cups, and on the last
 * table change, which refills the main one. The methods named after main or activity rooms read
 * the models directly and work whichever tables the parser holds. The current room comes from the
 * player's saved scene data.
 */
import {
  ChallengeChapterModel,
  ChallengeLockAreaModel,
  ChallengeSceneModel,
  ChapterModel,
  LockAreaModel,
  SceneModel,
  VipareaModel,
  VipsceneModel,
} from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { initRoomId } from '#data/parts/initRoomId';
import type { UserSceneDataModel } from '#data/parts/UserSceneDataModel';
import { GameModule } from '#framework/constants/GameEnum';
import { RoomConfigParser } from './RoomConfigParser';
import type { RoomChapterModel, RoomModel, RoomObjectModel } from './RoomDefines';

/**
 * Evaluated on each use, so it follows the current player and is undefined as long as there is
 * none.
 */
const sceneData = (): UserSceneDataModel | undefined => PlayerManager.instance?.userData.sceneData;

/**
 * Finds rooms and furniture in the tables, and tells in which room the player is. While the player is in the room of an
 * event, `GameModule.Main` stands for the tables of event rooms.
 */
export class RoomConfigController {
  /**
   * Empty until `warmUp` runs. Lookups then return undefined or an empty list instead of failing.
   */
  private static parsers = new Map<GameModule, RoomConfigParser>();

  /** Call this when all tables are loaded. */
  static warmUp(): void {
    // The main parser starts with the tables of main rooms, even if the player stays in an event
    // room. `tryChangeRoomConfigDatas` has to follow in that case.
    const main = new RoomConfigParser();
    const cup = new RoomConfigParser();
    main.setupRoomConfigs(LockAreaModel.modelsArray, SceneModel.modelsArray, ChapterModel.modelsArray);
    cup.setupRoomConfigs(
      ChallengeLockAreaModel.modelsArray,
      ChallengeSceneModel.modelsArray,
      ChallengeChapterModel.modelsArray,
    );
    RoomConfigController.parsers = new Map([
      [GameModule.Main, main],
      [GameModule.Cup, cup],
    ]);
  }

  static get initRoomId(): string {
    return initRoomId();
  }

  /** The room that the room page of the main game shows. This can be the room of an event. */
  static get curRoomId(): string {
    // Reading this can write: an empty `stayRoomId` is first set to the main room the player has
    // reached. Without scene data nothing is stored, and the result comes down to the initial
    // room.
    const scene = sceneData();
    if (!scene) return RoomConfigController.curMainRoomId;
    if (!scene.stayRoomId) scene.setStayRoomId(RoomConfigController.curMainRoomId);
    return scene.stayRoomId;
  }

  /** The main room that the player has reached. */
  static get curMainRoomId(): string {
    // Uses `||` so that an empty saved id also leads to the initial room.
    return sceneData()?.currentRoomId || initRoomId();
  }

  /** Selects the tables for this room. To change the room, use `setCurrentRoom`, which also saves it. */
  static tryChangeRoomConfigDatas(module: GameModule, roomId: string): void {
    // Cups have a single set of tables, so there is nothing to switch.
    if (module !== GameModule.Main) return;
    const parser = RoomConfigController.parsers.get(module);
    // The parser is refilled in place and forgets its previous rows. Once an event room is
    // selected, looking up a main room's furniture through the parser throws, and its room row is
    // undefined. Both branches share the chapters. An id found in neither table selects the main
    // rooms.
    if (RoomConfigController.isActivityRoom(roomId)) {
      parser?.setupRoomConfigs(VipareaModel.modelsArray, VipsceneModel.modelsArray, ChapterModel.modelsArray);
    } else {
      parser?.setupRoomConfigs(LockAreaModel.modelsArray, SceneModel.modelsArray, ChapterModel.modelsArray);
    }
  }

  static getAllRoomModels(module: GameModule): readonly RoomModel[] {
    return RoomConfigController.parsers.get(module)?.allRoomModels ?? [];
  }

  static getObjectModelsWithRoomId(module: GameModule, roomId: string): readonly RoomObjectModel[] {
    return RoomConfigController.parsers.get(module)?.getObjectModelsWithRoomId(roomId) ?? [];
  }

  /** Returns the row of a stage of furniture. Throws an error if the module's current table does not contain it. */
  static roomObjectModelWithObjectId(module: GameModule, objectId: string): RoomObjectModel | undefined {
    // Undefined is returned only if the module has no parser.
    return RoomConfigController.parsers.get(module)?.roomObjectModelWithObjectId(objectId);
  }

  static roomObjectBuildLines(module: GameModule, roomId: string): readonly (readonly RoomObjectModel[])[] {
    return RoomConfigController.parsers.get(module)?.buildLines(roomId) ?? [];
  }

  /**
   * The next room is the one whose `exunlockArea` names this room, not the following row of the
   * table.
   */
  static nextRoomModelWithRoomId(module: GameModule, roomId: string): RoomModel | undefined {
    return RoomConfigController.parsers.get(module)?.nextRoomModelWithRoomId(roomId);
  }

  static roomModelWithRoomId(module: GameModule, roomId: string): RoomModel | undefined {
    return RoomConfigController.parsers.get(module)?.roomModelWithRoomId(roomId);
  }

  static chapterModelWithChapterId(module: GameModule, chapterId: string): RoomChapterModel | undefined {
    return RoomConfigController.parsers.get(module)?.chapterModelWithChapterId(chapterId);
  }

  static roomBelongChapterModel(module: GameModule, roomId: string): RoomChapterModel | undefined {
    return RoomConfigController.parsers.get(module)?.roomBelongChapterModel(roomId);
  }

  static roomBelongChapterId(module: GameModule, roomId: string): string | undefined {
    return RoomConfigController.roomBelongChapterModel(module, roomId)?.id;
  }

  /**
   * Relies on the order of `belongArea`. An unknown chapter or an empty list gives an empty
   * string.
   */
  static lastRoomDataFromChapter(module: GameModule, chapterId: string): string {
    return RoomConfigController.chapterModelWithChapterId(module, chapterId)?.belongArea.at(-1) ?? '';
  }

  /**
   * Reads the event table directly, so an event room is found even while the parser holds the main
   * rooms. If several rows link to the chapter, the first one wins.
   */
  static activityRoomConfigInChapter(module: GameModule, chapterId: string): VipareaModel | undefined {
    if (module !== GameModule.Main) return undefined;
    return VipareaModel.modelsArray.find((row) => row.linkchapter === chapterId);
  }

  /**
   * Tells only that the id is in the table, not that the player has unlocked the room.
   */
  static isMainRoom(roomId: string): boolean {
    return LockAreaModel.modelsMap.has(roomId);
  }

  static isActivityRoom(roomId: string): boolean {
    return VipareaModel.modelsMap.has(roomId);
  }

  static isRoomInMain(roomId: string): boolean {
    return RoomConfigController.isMainRoom(roomId) || RoomConfigController.isActivityRoom(roomId);
  }

  static getMainRoomConfig(roomId: string): LockAreaModel | undefined {
    return LockAreaModel.getModelById(roomId);
  }

  static getActivityRoomConfig(roomId: string): VipareaModel | undefined {
    return VipareaModel.getModelById(roomId);
  }

  static getActivityRoomObjectConfig(objectId: string): VipsceneModel | undefined {
    return VipsceneModel.getModelById(objectId);
  }

  /**
   * Scans the whole table on each call and returns a new array. The parser's grouped lists are not
   * used, because they may belong to event rooms at that moment. `belongArea` is converted because
   * room ids are strings.
   */
  static getMainRoomAllObjectConfig(roomId: string): SceneModel[] {
    return SceneModel.modelsArray.filter((row) => String(row.belongArea) === roomId);
  }

  static getActivityRoomAllObjectConfig(roomId: string): VipsceneModel[] {
    return VipsceneModel.modelsArray.filter((row) => String(row.belongArea) === roomId);
  }

  /**
   * Works for both kinds of room without switching tables. The event table is asked first, and an
   * id in neither table gives an empty list.
   */
  static getObjectModelsForMainModuleRoom(roomId: string): readonly (SceneModel | VipsceneModel)[] {
    if (RoomConfigController.isActivityRoom(roomId)) return RoomConfigController.getActivityRoomAllObjectConfig(roomId);
    return RoomConfigController.isMainRoom(roomId) ? RoomConfigController.getMainRoomAllObjectConfig(roomId) : [];
  }

  /**
   * If both tables had the same id, the event row would win, in line with
   * `getObjectModelsForMainModuleRoom`.
   */
  static getMainModuleRoomConfig(roomId: string): LockAreaModel | VipareaModel | undefined {
    return RoomConfigController.getActivityRoomConfig(roomId) ?? RoomConfigController.getMainRoomConfig(roomId);
  }
}
