import type { Prefab } from '#engine/assets/assets';
import { downloadPart, isMissingOnServer, restartNeeded } from '#framework/assets/downloadPart';
import { waitAtMost } from '#framework/async/waitAtMost';
import { withTimeout } from '#framework/async/withTimeout';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { RoomResourceLoader } from '../RoomResourceLoader';

const ROOM_TIMEOUT_MS = 20_000;
const PROMPT_TIMEOUT_SECONDS = 10;
/** Seconds after which the room is shown without the missing furniture. */
const FURNITURE_TIMEOUT_SECONDS = 4;

/**
 * Loads a room that the player wants to enter. If this fails, the player can try again or stay. If the server no longer
 * has the room, the player can restart the game or stay. Throws an error if the player stays.
 */
export async function loadRoom(roomId: string): Promise<Prefab> {
  for (;;) {
    const loader = RoomResourceLoader.roomLoaderWithId(roomId);
    try {
      const loading = downloadPart(() => loader.loadRoomBasePrefab());
      return await blockInput(async () => {
        const template = await withTimeout(loading, ROOM_TIMEOUT_MS, `The room ${roomId} takes too long.`);
        await waitAtMost(FURNITURE_TIMEOUT_SECONDS, `The furniture of ${roomId}`, loader.preload());
        return template;
      });
    } catch (error) {
      Logger.warn(`The room ${roomId} could not be loaded.`, error);
      if (isMissingOnServer(error)) restartNeeded.emit();
      else if (await askToRetry()) continue;
      RoomResourceLoader.releaseRoomLoader(loader);
      throw error;
    }
  }
}

async function askToRetry(): Promise<boolean> {
  const prompt = Entry.getController('CommonViewController');
  let shouldRetry: boolean | undefined;
  prompt?.showTip(
    'UI_wlyc',
    () => {
      shouldRetry = true;
    },
    () => {
      shouldRetry = false;
    },
    'UI_cxlj',
  );
  // Without a connection, the prompt may not open. Another prompt can also replace it. The player cannot answer then,
  // so the loop also ends without an answer.
  const isShowing = () => prompt?.getView()?.isActive() ?? false;
  for (
    let waitedSeconds = 0;
    prompt && shouldRetry === undefined && (isShowing() || waitedSeconds < PROMPT_TIMEOUT_SECONDS);
    waitedSeconds += 0.25
  ) {
    await delayPromise(0.25);
  }
  return shouldRetry ?? false;
}
