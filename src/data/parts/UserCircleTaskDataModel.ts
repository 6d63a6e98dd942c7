import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../ISerializationModel';

const LAST_GROUP = 16;

/** Part 22 of the save: rewarded game-club tasks and the player's test group. */
export class UserCircleTaskDataModel implements ISerializationModel<pb.UserCircleTasksData> {
  completeTasks: pb.OnceCircleTask[] = [];
  /** "1" to "16"; empty until drawn. */
  groupId = '';

  /** Draws the test group once; true when it was drawn now, so that the caller reports it. */
  subgroup(): boolean {
    if (this.groupId) return false;
    this.groupId = String(1 + Math.round((LAST_GROUP - 1) * Math.random()));
    return true;
  }

  serialization(): pb.UserCircleTasksData {
    return create(pb.UserCircleTasksDataSchema, { completeTasks: [...this.completeTasks], groupId: this.groupId });
  }

  deserialization(message: pb.UserCircleTasksData | undefined): this {
    this.completeTasks = [...(message?.completeTasks ?? [])];
    this.groupId = message?.groupId ?? '';
    return this;
  }
}
