import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { instantiate } from '#engine/prefab/instantiate';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/EventManager';
import { EventName, GameModule } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { blockInput } from '#framework/views/blockInput';
import { withTimeout } from '#framework/withTimeout';
import { AnalyticsSpot } from '#platform/analytics/AnalyticsSpot';
import { SDKManager } from '#platform/SDKManager';
import { RoomConfigController } from '../config/RoomConfigController';
import type { RoomModel } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import { celebration, chapterMap, chapterStory } from '../otherControllers';
import { RoomResourceLoader } from '../RoomResourceLoader';
import type { RoomViewController } from '../RoomViewController';
import { loadRoom } from './loadRoom';

/** One way from a finished room to the next, as the chapter map and the chapter's story hear of it. */
export interface PassRoomInfo {
  readonly currentRoomId: string;
  readonly nextRoomId: string;
  /** Where the record of the finished room moves on to; an event's room is only marked as complete. */
  readonly sceneNextRoomId: string;
  readonly currentChapterId: string | undefined;
  readonly nextChapterId: string | undefined;
  /** Back from an event's room: neither the map nor a title. */
  readonly passUnlockAnim: boolean;
  /** The next room begins a chapter that has a story. */
  readonly hasStory: boolean;
}

/** Milliseconds for a chapter's story to come. */
const STORY_TIMEOUT_MS = 20_000;

/** Seconds in which the finished room is seen as it is, before the celebration dims it. */
const SECONDS_BEFORE_CELEBRATION = 2;

const chapterOf = (roomId: string) => RoomConfigController.roomBelongChapterModel(GameModule.Main, roomId);

export function roomCompletionInfo(currentRoomId: string, nextRow?: RoomModel): PassRoomInfo {
  if (RoomConfigController.isActivityRoom(currentRoomId)) {
    const nextRoomId = nextRow?.id ?? RoomConfigController.curMainRoomId;
    const link = RoomConfigController.getActivityRoomConfig(currentRoomId)?.linkchapter ?? '';
    return {
      currentRoomId,
      nextRoomId,
      sceneNextRoomId: '',
      currentChapterId: RoomConfigController.chapterModelWithChapterId(GameModule.Main, link)?.id,
      nextChapterId: chapterOf(nextRoomId)?.id,
      passUnlockAnim: true,
      hasStory: false,
    };
  }
  const next = nextRow ?? RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, currentRoomId);
  if (!next) throw new PromiseError('已到达最高级，但是没有开放新的房间');
  const event = RoomConfigController.getActivityRoomConfig(next.id);
  const chapter = chapterOf(next.id);
  if (!chapter && !event) throw new PromiseError(`The room ${next.id} belongs to no chapter.`);
  const begins =
    chapter !== undefined && chapter !== chapterOf(currentRoomId) && firstOf(chapter.belongArea) === next.id;
  return {
    currentRoomId,
    nextRoomId: next.id,
    sceneNextRoomId: event ? currentRoomId : next.id,
    currentChapterId: chapterOf(currentRoomId)?.id,
    nextChapterId: event?.linkchapter ?? chapter?.id,
    passUnlockAnim: false,
    hasStory: !event && begins && chapter.story !== 0 && chapterStory() !== undefined,
  };
}

const firstOf = (rooms: readonly string[]): string | undefined => [...rooms].sort()[0];

/**
 * Celebrates the finished room and moves on. The save moves only when the next room is at hand; when it cannot be had,
 * the player stays in the finished one.
 */
export async function completeRoom(rooms: RoomViewController, info: PassRoomInfo): Promise<void> {
  trackLevel(AnalyticsSpot.StartLevel, info.currentRoomId);
  trackLevel(AnalyticsSpot.FinishLevel, info.nextRoomId);
  await rooms.busyWhile(async () => {
    // Ahead, while the player celebrates; a failure is told when the room is needed.
    RoomResourceLoader.roomLoaderWithId(info.nextRoomId)
      .preload()
      .catch(() => undefined);
    const story = info.hasStory ? preloadStory(info) : undefined;
    try {
      await blockInput(() => celebrate(rooms, info));
      const template = await loadRoom(info.nextRoomId);
      const resources = await story;
      await blockInput(async () => {
        const room = instantiate(template);
        saveNextRoom(rooms, info);
        if (resources && (await playStory(rooms, info, resources))) room.destroy();
        else await rooms.changeDuringTransition(() => rooms.showRoom(room, info.nextRoomId));
      });
      if (!info.passUnlockAnim && !resources)
        await runAndLogErrors(() => celebration()?.playNewRoomAnimation(info.nextRoomId));
    } finally {
      celebration()?.hideView();
      rooms.resetGameUI();
    }
  });
  RoomResourceLoader.deleteAllAssetBundleForRoomId(info.currentRoomId);
  // What stands around the room depends on it.
  Entry.getManager(EventManager)?.dispatchEvent(EventName.MAIN_MODULE_ROOM_CHANGE);
  rooms.onRoomChange();
}

/** One object before its end, a room fetches what that end needs: joy shall not hang on the connection of a moment. */
export async function prefetchCompletion(rooms: RoomViewController): Promise<void> {
  const { value, target } = SceneHelper.getMainModuleRoomProgress(rooms.roomId);
  if (target - value !== 1) return;
  try {
    const next =
      rooms.hasNextRoom() && RoomResourceLoader.roomLoaderWithId(roomCompletionInfo(rooms.roomId).nextRoomId);
    await Promise.all([celebration()?.preload?.(), next ? next.preload() : undefined]);
  } catch (error) {
    Logger.info('The end of the room is fetched when it comes.', error);
  }
}

/** Behind the last room there is no other: joy all the same, the player stays, and a letter ends the story. */
export async function celebrateLastRoom(rooms: RoomViewController): Promise<void> {
  await rooms.busyWhile(async () => {
    try {
      await blockInput(async () => {
        await showFinishedRoom(rooms);
        await runAndLogErrors(() => celebration()?.playHouseCompleted(rooms.roomId));
      });
    } finally {
      celebration()?.hideView();
      rooms.resetGameUI();
    }
  });
  await Entry.getController('MailViewController')?.readNewLetter();
}

async function showFinishedRoom(rooms: RoomViewController): Promise<void> {
  void rooms.cleanGameUI();
  for (const dialog of ['BuildRoomViewController', 'ActivityBuildRoomViewController'] as const) {
    Entry.getController(dialog)?.destroyView();
  }
  await runAndLogErrors(() => rooms.playBuildObjectCompelteAnimation());
  await delayPromise(SECONDS_BEFORE_CELEBRATION);
}

async function celebrate(rooms: RoomViewController, info: PassRoomInfo): Promise<void> {
  await showFinishedRoom(rooms);
  await runAndLogErrors(() => celebration()?.playCatHappyAnimation(info.currentRoomId, info.nextRoomId));
  if (info.passUnlockAnim) return;
  await runAndLogErrors(() => chapterMap()?.preload());
  await runAndLogErrors(() => chapterMap()?.playRoomUnlockAnimation(info));
}

/** Without its story the chapter begins with its first room. */
async function preloadStory({ nextChapterId = '' }: PassRoomInfo): Promise<Prefab | undefined> {
  try {
    const loading = chapterStory()?.preloadChapterResources(nextChapterId);
    return loading && (await withTimeout(loading, STORY_TIMEOUT_MS, 'It takes too long.'));
  } catch (error) {
    Logger.warn(`The story of chapter ${nextChapterId} could not be loaded.`, error);
    return undefined;
  }
}

/** The story opens the curtain on itself, and enters the room at its end; false when it could not. */
async function playStory(rooms: RoomViewController, info: PassRoomInfo, resources: Prefab): Promise<boolean> {
  await rooms.showCloseCurtainAnimation();
  rooms.leaveRoom();
  await runAndLogErrors(() => chapterStory()?.showChapterStory(info, resources));
  return rooms.getView()?.getRoom()?.roomId === info.nextRoomId;
}

/** The one step that changes the save. */
function saveNextRoom(rooms: RoomViewController, info: PassRoomInfo): void {
  SceneHelper.getSceneData(info.currentRoomId)?.gotoScene(info.sceneNextRoomId);
  setCurrentRoom(info.nextRoomId);
  rooms.trackUserFinishRoomInfo(info.nextRoomId);
}

/** From now on the main module shows this room. */
export function setCurrentRoom(roomId: string): void {
  PlayerManager.instance?.userData.sceneData.setStayRoomId(roomId);
  RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, roomId);
  PlayerManager.sync();
}

/** Joy must not keep anybody from the next room. */
async function runAndLogErrors(run: () => Promise<unknown> | undefined): Promise<void> {
  try {
    await run();
  } catch (error) {
    Logger.warn('A part of the celebration failed.', error);
  }
}

const trackLevel = (spot: AnalyticsSpot, roomId: string): void =>
  SDKManager.Analytics.trackEvent(spot).parameter('level', roomId).flush();
