/*
 * Holds the state of one room and converts it to and from its save message, with the built
 * furniture kept in a `BuiltObjects`.
 */
import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import { BuiltObjects } from './BuiltObjects';

/** The player's progress in one event room. */
export class SceneData {
  objects = new BuiltObjects();
  hasGotShareReward = false;
  isComplete = false;
  isUnlock = false;

  constructor(readonly roomId: string) {}

  get allBuiltObjectIds(): string[] {
    return this.objects.all;
  }

  serialization(): pb.SceneData {
    return create(pb.SceneDataSchema, {
      roomId: this.roomId,
      unlockObjects: this.objects.all,
      getShareReward: this.hasGotShareReward,
      isComplete: this.isComplete,
      isUnlock: this.isUnlock,
    });
  }

  /**
   * Creates a new object, because `roomId` cannot change later. Fields that the message lacks
   * become false or empty.
   */
  static deserialization(message: pb.SceneData): SceneData {
    const data = new SceneData(message.roomId ?? '');
    // Copies the ids into a new set, so duplicates disappear: ['a', 'b', 'a'] becomes ['a', 'b'].
    data.objects = new BuiltObjects(message.unlockObjects);
    data.hasGotShareReward = message.getShareReward ?? false;
    data.isComplete = message.isComplete ?? false;
    data.isUnlock = message.isUnlock ?? false;
    return data;
  }
}
