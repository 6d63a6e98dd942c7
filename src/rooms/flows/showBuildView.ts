import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { captureTouch } from '#framework/views/WindowRequests';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import type { RoomViewController } from '../RoomViewController';

/** Seconds in which the room slides in. */
const TAB_CHANGE_SECONDS = 0.8;

/**
 * For whoever comes from a board to build: while the lover event can be played he is led to its room as long as
 * something can be built there, else home; without it he builds where he is.
 */
export async function showBuildView(rooms: RoomViewController): Promise<void> {
  const isInEventRoom = RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
  const event = loverEvent();
  const isMain = RoomInfoProvider.currentGameModule === GameModule.Main;
  const shouldUseEventRoom = isMain && (event?.isPlayable ? SceneHelper.checkActRoomCanBuild() : isInEventRoom);
  const open = () =>
    Entry.getController(shouldUseEventRoom ? 'ActivityBuildRoomViewController' : 'BuildRoomViewController')?.showView();
  if (!isMain || shouldUseEventRoom === isInEventRoom) {
    const goOn = captureTouch();
    await delayPromise(TAB_CHANGE_SECONDS);
    goOn(open);
    return;
  }
  try {
    await rooms.tryChangeRoom((shouldUseEventRoom && event?.activityRoomId) || RoomConfigController.curMainRoomId);
  } catch (error) {
    Logger.warn('The room to build in could not be entered; the player stays in the other one.', error);
    return;
  }
  open();
}
