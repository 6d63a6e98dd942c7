import type { EventPlay } from '#activity/testing/EventPlayContext';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import { setCurrentRoom } from '#rooms/config/setCurrentRoom';
import { commitBuild } from '#rooms/flows/buildObject';
import { takeRaffleTicket } from '#rooms/flows/raffleTicket';
import type { RoomViewController } from '#rooms/RoomViewController';
import { ChapterActivityController } from './ChapterActivityController';

/** Bot: buys furniture for the event's room with its hearts. */
export const play: EventPlay = async () => {
  const lover = Entry.getController(ChapterActivityController);
  const rooms = Entry.getController('RoomViewController');
  if (!lover?.activityRoomId || !rooms) throw new Error('The event has no room, or RoomViewController is missing.');
  const { activityRoomId: roomId } = lover;
  while (await buildNext(rooms, roomId)) {}
  return { pieces: SceneHelper.getMainModuleRoomProgress(roomId).value, hearts: lover.hearts };
};

/** Buys the next piece of furniture. Returns false if no piece could be bought. */
async function buildNext(rooms: RoomViewController, roomId: string): Promise<boolean> {
  const next = runInRoom(roomId, () => {
    const [id] = rooms.nextCanBuildRoomObjectIds();
    const row = id && RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, id);
    const reward = SceneHelper.getNextBuildReward(GameModule.Main);
    return row ? { row, reward, index: rooms.getRewardIndex(reward ?? '') } : undefined;
  });
  if (!next || !(await takeRaffleTicket(next.reward, next.index))) return false;
  return runInRoom(roomId, () => commitBuild(rooms, next.row, next.reward));
}

/** Runs a function with the event's room as the current room, because only the current room can be furnished. */
function runInRoom<T>(roomId: string, run: () => T): T {
  const home = RoomConfigController.curRoomId;
  setCurrentRoom(roomId);
  try {
    return run();
  } finally {
    setCurrentRoom(home);
  }
}
