import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { captureTouch } from '#framework/views/WindowRequests';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import type { RoomViewController } from '../RoomViewController';

const TAB_CHANGE_SECONDS = 0.8;

/**
 * Opens the build window for a player who comes from a board. During the lover event, a player of the main game builds
 * in the event's room if possible, otherwise in the main room.
 */
export async function showBuildView(roomPage: RoomViewController): Promise<void> {
  const isInEventRoom = RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
  const event = loverEvent();
  const isMain = RoomInfoProvider.currentGameModule === GameModule.Main;
  const shouldUseEventRoom = isMain && (event?.isPlayable ? SceneHelper.checkActRoomCanBuild() : isInEventRoom);
  const open = () =>
    Entry.getController(shouldUseEventRoom ? 'ActivityBuildRoomViewController' : 'BuildRoomViewController')?.showView();
  if (!isMain || shouldUseEventRoom === isInEventRoom) {
    const continueTouch = captureTouch();
    await delayPromise(TAB_CHANGE_SECONDS);
    continueTouch(open);
    return;
  }
  try {
    await roomPage.tryChangeRoom((shouldUseEventRoom && event?.activityRoomId) || RoomConfigController.curMainRoomId);
  } catch (error) {
    Logger.warn('The room for building could not be opened. The player stays in the current room.', error);
    return;
  }
  open();
}
