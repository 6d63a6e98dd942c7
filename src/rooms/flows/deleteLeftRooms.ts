/*
 * Walks through the ids of the configured rooms, one per timer tick, and deletes the asset bundles
 * of those that are not in use.
 */
import { LockAreaModel } from '#config/generated/models';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomResourceLoader } from '../RoomResourceLoader';

/** Deletes downloaded files of main rooms that are not needed now, one room each second. */
export function scheduleToDeleteRoomResource(): void {
  const rooms = LockAreaModel.modelsArray.map(({ id }) => id);
  // Evaluated at each tick and not when the list is made, so a change of the current room
  // meanwhile counts.
  const isNeeded = (id: string) => id === RoomConfigController.curRoomId || id === RoomConfigController.curMainRoomId;
  Entry.getManager(TimerManager)?.loopCallUntilWithDelay(
    1,
    () => {
      const next = rooms.shift();
      if (next && !isNeeded(next)) RoomResourceLoader.deleteAllAssetBundleForRoomId(next);
    },
    () => rooms.length === 0,
  );
}
