import { PlayerManager } from '#data/PlayerManager';
import { initRoomId } from '#data/parts/initRoomId';
import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { LoadViewTask } from './LoadViewTask';

/**
 * Starts to load the player's own room and the prefabs that the main game needs first. Does not wait until they are
 * loaded. Does nothing if the player has not seen the opening story yet.
 */
@registerClass('LoadRoomTask')
export class LoadRoomTask extends Task {
  private static requestedRoom = '';
  private static filesRequested: Promise<unknown> = Promise.resolve();

  /** Starts to load the room. Resolves when all of its files are requested. */
  static loadAhead(room: string): Promise<unknown> {
    if (room === LoadRoomTask.requestedRoom) return LoadRoomTask.filesRequested;
    if (LoadRoomTask.requestedRoom) RoomResourceLoader.releaseRoomLoader(LoadRoomTask.requestedRoom);
    LoadRoomTask.requestedRoom = room;
    LoadRoomTask.filesRequested = RoomResourceLoader.roomLoaderWithId(room)
      .startPreload()
      .catch((error: unknown) => Logger.info('The room could not be loaded early.', error));
    return LoadRoomTask.filesRequested;
  }

  protected onExecute(): void {
    // The room is not loaded before the opening story, because the files of the story are more urgent.
    if (this.context?.retrieveDataFromEnvironment<boolean>(SocketLoginTask.UserWatchStoryKey)) {
      const { stayId, id } = PlayerManager.latestUserData?.data?.sceneData ?? {};
      void LoadRoomTask.loadAhead(stayId || id || initRoomId());
      LoadViewTask.loadTemplatesAhead(SocketLoginTask.isNew);
    }
    this.onExecuteComplete(true);
  }
}
