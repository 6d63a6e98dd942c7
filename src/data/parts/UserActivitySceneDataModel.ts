/*
 * Holds the player's progress per event room and answers questions about furniture, completion and
 * the share reward. The room-less members go through `curSceneData`, which looks up the main
 * save's `stayRoomId` on each access, so they follow the player without being told. If that room
 * is not an event room, the getters return empty or false values and the changes do nothing.
 * Progress is created on first access, so even a lookup can add a room to the map and thus to the
 * save.
 */
import { create } from '@bufbuild/protobuf';
import { VipareaModel, VipsceneModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import type { UserDataModel } from '../UserDataModel';
import { SceneData } from './SceneData';

/** Part 35 of the save: event rooms. Methods without a room id use the room that the main game shows. */
export class UserActivitySceneDataModel implements ISerializationModel<pb.UserActivitySceneData> {
  readonly sceneDataMap = new Map<string, SceneData>();

  constructor(private readonly save: Pick<UserDataModel, 'sceneData'>) {}

  get stayRoomId(): string {
    return this.save.sceneData.stayRoomId;
  }

  get curSceneData(): SceneData | undefined {
    return this.getSceneData(this.stayRoomId);
  }

  get allBuiltObjectIds(): string[] {
    return this.curSceneData?.allBuiltObjectIds ?? [];
  }

  get hasGotShareReward(): boolean {
    return this.curSceneData?.hasGotShareReward ?? false;
  }

  set hasGotShareReward(taken: boolean) {
    const scene = this.curSceneData;
    if (scene) scene.hasGotShareReward = taken;
  }

  /** Returns the player's progress in an event room, or undefined for other rooms. */
  getSceneData(roomId: string): SceneData | undefined {
    // Without this check, each ordinary room that the player visits would get an entry and be
    // saved as an event room.
    if (!VipareaModel.getModelById(roomId)) return undefined;
    const data = this.sceneDataMap.get(roomId) ?? new SceneData(roomId);
    this.sceneDataMap.set(roomId, data);
    return data;
  }

  hasObjectBuilt(objectId: string): boolean {
    return this.curSceneData?.objects.has(objectId) ?? false;
  }

  buildObject(objectId: string): void {
    this.curSceneData?.objects.build(objectId);
  }

  hasAnyObjectBuilt(): boolean {
    return this.allBuiltObjectIds.length > 0;
  }

  /**
   * Marks the event room that the player is leaving as complete. It must run while `stayRoomId`
   * still names the old room, because it does not change that id itself. Going to the same room
   * changes nothing.
   */
  gotoScene(roomId: string): void {
    const scene = this.curSceneData;
    if (scene && scene.roomId !== roomId) scene.isComplete = true;
  }

  hadRoomCompleted(roomId: string): boolean {
    // Reads the map directly, so asking about a room does not create progress for it.
    return this.sceneDataMap.get(roomId)?.isComplete ?? false;
  }

  hasPuzzle(): boolean {
    return false;
  }

  /** Returns the next piece of furniture to build in an event room, or undefined if there is none. */
  getBuildingObjectModel(roomId: string): VipsceneModel | undefined {
    const built = this.getSceneData(roomId)?.objects;
    // Takes the first match in table order, so the order of the rows decides what is built next. A
    // row with an `unlockType` must wait until the object with that id is built: if B names A, B
    // is skipped until A is there.
    return VipsceneModel.modelsArray.find(
      (row) =>
        String(row.belongArea) === roomId &&
        !built?.has(row.id) &&
        (!row.unlockType || Boolean(built?.has(row.unlockType))),
    );
  }

  serialization(): pb.UserActivitySceneData {
    return create(pb.UserActivitySceneDataSchema, {
      datas: [...this.sceneDataMap.values()].map((data) => data.serialization()),
    });
  }

  deserialization(message: pb.UserActivitySceneData | undefined): this {
    // Loading replaces everything, so a missing message leaves no progress. Stored rooms are not
    // checked against the table here.
    this.sceneDataMap.clear();
    for (const data of message?.datas ?? []) this.sceneDataMap.set(data.roomId ?? '', SceneData.deserialization(data));
    return this;
  }
}
