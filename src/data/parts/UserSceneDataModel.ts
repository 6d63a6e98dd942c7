import { create } from '@bufbuild/protobuf';
import { SceneModel } from '#config/generated/models';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';
import { BuiltObjects } from './BuiltObjects';
import { initRoomId } from './initRoomId';

/** The save's part 11: the room the main line has reached, what is built in it, and the room on screen. */
export class UserSceneDataModel implements ISerializationModel<pb.UserSceneData> {
  /** The room the player looks at: the current one, a finished one or an event's. */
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

  /** Empties the built objects even for the current room: call it only when a room is finished. */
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

  /** Room ids are numbers that rise along the main line. */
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

/** Saves from before things were built in several steps know the last ones alone. */
function withEarlierSteps(objectIds: readonly string[] = []): string[] {
  const all = new Set(objectIds);
  for (const id of all) {
    const before = SceneModel.getModelById(id)?.unlockType;
    if (before) all.add(before);
  }
  return [...all];
}
