/*
 * Holds one set of rows at a time and answers lookups from it. `setupRoomConfigs` must run first,
 * and can run again to replace the whole set. Furniture is also grouped by room, which
 * `buildLines` uses to chain stages.
 */
import type { RoomChapterModel, RoomModel, RoomObjectModel } from './RoomDefines';

/** Finds rooms, furniture and chapters in the tables of one module, the main game or cups. */
export class RoomConfigParser {
  private rooms: readonly RoomModel[] = [];
  private objects: readonly RoomObjectModel[] = [];
  private chapters: readonly RoomChapterModel[] = [];
  private readonly objectsByRoom = new Map<string, RoomObjectModel[]>();

  setupRoomConfigs(
    rooms: readonly RoomModel[],
    objects: readonly RoomObjectModel[],
    chapters: readonly RoomChapterModel[],
  ): void {
    this.rooms = rooms;
    this.objects = objects;
    this.chapters = chapters;
    // Without clearing, rows of the previous tables would remain and be doubled on a repeated
    // setup.
    this.objectsByRoom.clear();
    for (const row of objects) {
      // Converted to a string because lookups use string ids, and a `Map` does not match 1 with
      // '1'.
      const room = String(row.belongArea);
      const roomObjects = this.objectsByRoom.get(room);
      if (roomObjects) roomObjects.push(row);
      else this.objectsByRoom.set(room, [row]);
    }
  }

  get allRoomModels(): readonly RoomModel[] {
    return this.rooms;
  }

  getObjectModelsWithRoomId(roomId: string): readonly RoomObjectModel[] {
    return this.objectsByRoom.get(roomId) ?? [];
  }

  roomObjectModelWithObjectId(objectId: string): RoomObjectModel {
    // Unlike the other lookups, a missing row is an error here.
    const row = this.objects.find(({ id }) => id === objectId);
    if (!row) throw new Error(`RoomObjectModel with objectId ${objectId} not found`);
    return row;
  }

  nextRoomModelWithRoomId(roomId: string): RoomModel | undefined {
    return this.rooms.find((row) => row.exunlockArea === roomId);
  }

  roomModelWithRoomId(roomId: string): RoomModel | undefined {
    return this.rooms.find(({ id }) => id === roomId);
  }

  roomBelongChapterModel(roomId: string): RoomChapterModel | undefined {
    return this.chapters.find((row) => row.belongArea.includes(roomId));
  }

  chapterModelWithChapterId(chapterId: string): RoomChapterModel | undefined {
    return this.chapters.find(({ id }) => id === chapterId);
  }

  /** Returns the stages of each piece of furniture. A stage can be built after the one before it. */
  buildLines(roomId: string): RoomObjectModel[][] {
    const rows = this.getObjectModelsWithRoomId(roomId);
    return rows
      .filter((row) => !row.unlockType)
      .map((root) => {
        // For rows a, b and c, where b has `unlockType` a and c has b, the line is [a, b, c]. The
        // `includes` check ends the loop if a row comes up again.
        const line = [root];
        for (let next = followerOf(root); next && !line.includes(next); next = followerOf(next)) line.push(next);
        return line;
      });

    function followerOf({ id }: RoomObjectModel): RoomObjectModel | undefined {
      // Searches this room only, and takes the first match if several rows follow the same stage.
      return rows.find((row) => row.unlockType === id);
    }
  }
}
