/*
 * Moves the player to another room of the main game, in an order that keeps the save and the
 * screen in step. The request is checked and the room loaded first; then, with input blocked, the
 * choice is saved and the room is swapped behind the curtain. Talks and tutorials come last, when
 * the player can tap again.
 */
import { startGuide } from '#common/guides';
import { instantiate } from '#engine/prefab/instantiate';
import { PromiseError } from '#framework/async/PromiseError';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { blockInput } from '#framework/views/blockInput';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomStartTalkKey } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import { setCurrentRoom } from '../config/setCurrentRoom';
import type { RoomViewController } from '../RoomViewController';
import { loadRoom } from './loadRoom';
import { replaceRoom } from './replaceRoom';

/** Changes to another open room of the main game. If the room cannot be loaded, the player stays in the current one. */
export async function changeRoom(roomPage: RoomViewController, roomId: string): Promise<void> {
  checkRoom(roomId, roomPage.roomId);
  const template = await loadRoom(roomId);
  await blockInput(async () => {
    const room = instantiate(template);
    // From here on the save names the new room. Loading and `instantiate` come before it, because
    // an error there would otherwise leave the save on a room that is not shown.
    setCurrentRoom(roomId);
    Entry.getManager(EventManager)?.dispatchEvent(EventName.MAIN_MODULE_ROOM_CHANGE);
    if (RoomConfigController.isActivityRoom(roomId)) trackEvent('valentine_page_open');
    // The callback runs while the curtain is closed, so `onRoomChange` has updated the page before
    // the player sees the new room.
    await replaceRoom(roomPage, () => {
      roomPage.showRoom(room, roomId);
      if (!roomPage.hasUnfinishedPuzzle && !roomPage.isActivityRoomShown) roomPage.showPuzzleSuccessAnimation();
      roomPage.onRoomChange();
    });
  });
  await greetPlayer(roomPage, roomId);
  if (loverEvent()?.isActivityOpenRoom(roomId)) startGuide('checkActRoomEnterGuide');
}

function checkRoom(roomId: string, shownRoomId: string): void {
  if (!RoomConfigController.isRoomInMain(roomId)) {
    throw new PromiseError(`只可以切换到主模块的房间, 切换的房间id: ${roomId}.`);
  }
  if (roomId === shownRoomId) {
    throw new PromiseError(`不可切换到当前所在场景, 切换的房间id: ${roomId}, 当前房间id: ${shownRoomId}.`);
  }
  if (!SceneHelper.isRoomUnlocked(roomId)) {
    throw new PromiseError(`不可切换到未解锁的房间, 切换的房间id: ${roomId}.`);
  }
}

/** Shows the first talk in the room of an event, once and only if nothing is built there. */
async function greetPlayer(roomPage: RoomViewController, roomId: string): Promise<void> {
  const talk = RoomConfigController.getActivityRoomConfig(roomId)?.starttalk;
  const key = RoomStartTalkKey + roomId;
  if (!talk || SceneHelper.getMainModuleRoomProgress(roomId).value > 0 || PrefUtils.getBool(key)) return;
  // Remembered only if the window really opened. After a refusal, the next visit tries the talk
  // again, as long as nothing is built.
  if (await roomPage.showDialog(talk)) PrefUtils.setBool(key, true);
}
