import { create } from '@bufbuild/protobuf';
import { SceneModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { BuiltObjects } from './BuiltObjects';
import { initRoomId } from './initRoomId';

/** Part 11 of the save: the current room of the story, its furniture, and the room that the main game shows. */
export class UserSceneDataModel implements ISerializationModel<pb.UserSceneData> {
  /** Id of the room that the main game shows: the current one, a finished one, or an event room. */
  stayRoomId = '';
  currentRoomId = '';
  objects = new BuiltObjects();
  currentPuzzleId = 0;
  currentPuzzleStep = 0;
  hasGotShareReward = false;

  get allBuiltObjectIds(): string[] {
    return this.objects.all;
  }

  hasObjectBuilt(objectId: string): boolean {
    return this.objects.has(objectId);
  }

  buildObject(objectId: string): void {
    this.objects.build(objectId);
  }

  hasAnyObjectBuilt(): boolean {
    return this.objects.all.length > 0;
  }

  /**
   * Starts this room and deletes the saved furniture, even if this is already the current room. So call this only when
   * a room is finished.
   */
  gotoScene(roomId: string): void {
    if (roomId !== this.currentRoomId) this.updateScenePuzzle(0, 0);
    this.currentRoomId = roomId;
    this.objects = new BuiltObjects();
    this.hasGotShareReward = false;
  }

  setStayRoomId(roomId: string): void {
    this.stayRoomId = roomId;
  }

  updateScenePuzzle(puzzleId: number, step: number): void {
    this.currentPuzzleId = puzzleId;
    this.currentPuzzleStep = step;
  }

  /** True if the player has reached this room. Compares the ids as numbers, because they increase from room to room. */
  isRoomUnlocked(roomId: string): boolean {
    return Number.parseInt(this.currentRoomId, 10) >= Number.parseInt(roomId, 10);
  }

  hadRoomCompleted(roomId: string): boolean {
    return this.isRoomUnlocked(roomId) && roomId !== this.currentRoomId;
  }

  hasPuzzle(): boolean {
    return true;
  }

  serialization(): pb.UserSceneData {
    return create(pb.UserSceneDataSchema, {
      stayId: this.stayRoomId,
      id: this.currentRoomId,
      unlockObjects: this.objects.all,
      puzzleId: this.currentPuzzleId,
      puzzleStep: this.currentPuzzleStep,
      getShareReward: this.hasGotShareReward,
    });
  }

  deserialization(message: pb.UserSceneData | undefined): this {
    this.currentRoomId = message?.id || initRoomId();
    this.stayRoomId = message?.stayId || this.currentRoomId;
    this.objects = new BuiltObjects(withEarlierSteps(message?.unlockObjects));
    this.currentPuzzleId = message?.puzzleId ?? 0;
    this.currentPuzzleStep = message?.puzzleStep ?? 0;
    this.hasGotShareReward = message?.getShareReward ?? false;
    return this;
  }
}

/** Adds the earlier stages of each piece of furniture. Old saves contain only its last stage. */
function withEarlierSteps(objectIds: readonly string[] = []): string[] {
  const all = new Set(objectIds);
  for (const id of all) {
    const before = SceneModel.getModelById(id)?.unlockType;
    if (before) all.add(before);
  }
  return [...all];
}
