import { PlayerManager } from '#data/PlayerManager';
import { initRoomId } from '#data/parts/initRoomId';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';
import { SocketLoginTask } from '#net/SocketLoginTask';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import { LoadViewTask } from './LoadViewTask';

/**
 * The save that the login brings tells which room it is: its furniture and the shell come while the login ends and the
 * managers are made, or they would be what is waited for longest. Nobody waits here.
 */
@registerClass('LoadRoomTask')
export class LoadRoomTask extends Task {
  private static room = '';
  private static asked: Promise<unknown> = Promise.resolve();

  /** Resolves when all of the room is on its way: whatever begins to load before that would come first. */
  static loadAhead(room: string): Promise<unknown> {
    if (room === LoadRoomTask.room) return LoadRoomTask.asked;
    if (LoadRoomTask.room) RoomResourceLoader.releaseRoomLoader(LoadRoomTask.room);
    LoadRoomTask.room = room;
    LoadRoomTask.asked = RoomResourceLoader.roomLoaderWithId(room)
      .startLoading()
      .catch((error: unknown) => Logger.info('The room comes later.', error));
    return LoadRoomTask.asked;
  }

  protected onExecute(): void {
    // The opening story has the connection for itself.
    if (this.context?.retrieveDataFromEnvironment<boolean>(SocketLoginTask.UserWatchStoryKey)) {
      const { stayId, id } = PlayerManager.latestUserData?.data?.sceneData ?? {};
      void LoadRoomTask.loadAhead(stayId || id || initRoomId());
      LoadViewTask.loadTemplatesAhead(SocketLoginTask.isNew);
    }
    this.onExecuteComplete(true);
  }
}
