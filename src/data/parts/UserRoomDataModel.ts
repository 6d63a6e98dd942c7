import { create } from '@bufbuild/protobuf';
import * as pb from '#schema/pb';
import type { ISerializationModel } from '../models/ISerializationModel';
import { BuiltObjects } from './BuiltObjects';
import { initRoomId } from './initRoomId';

/**
 * Part 2 of the save: rooms of an old version of the game. They are only needed to refund what the player has paid
 * there.
 */
export class UserRoomDataModel implements ISerializationModel<pb.UserRoomData> {
  currentRoomId = '';
  objects = new BuiltObjects();
  migrated = false;

  hasObjectBuilt(objectId: string): boolean {
    return this.objects.has(objectId);
  }

  buildObject(objectId: string): void {
    this.objects.build(objectId);
  }

  serialization(): pb.UserRoomData {
    return create(pb.UserRoomDataSchema, {
      id: this.currentRoomId,
      unlockObjects: this.objects.all,
      migrated: this.migrated,
    });
  }

  deserialization(message: pb.UserRoomData | undefined): this {
    this.currentRoomId = message?.id || initRoomId();
    this.objects = new BuiltObjects(message?.unlockObjects);
    this.migrated = message?.migrated ?? false;
    return this;
  }
}
