import type { Prefab } from '#engine/assets/assets';
import { instantiate } from '#engine/prefab/instantiate';
import { PromiseError } from '#framework/async/PromiseError';
import { withTimeout } from '#framework/async/withTimeout';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { AnalyticsSpot } from '#platform/analytics/AnalyticsSpot';
import { SDKManager } from '#platform/SDKManager';
import { RoomConfigController } from '../config/RoomConfigController';
import type { RoomModel } from '../config/RoomDefines';
import { SceneHelper } from '../config/SceneHelper';
import { setCurrentRoom } from '../config/setCurrentRoom';
import { celebration, chapterMap, chapterStory } from '../otherControllers';
import { RoomResourceLoader } from '../RoomResourceLoader';
import type { RoomViewController } from '../RoomViewController';
import { loadRoom } from './loadRoom';
import { removeRoom, replaceRoom } from './replaceRoom';

/** Describes the change from a finished room to the next one. */
export interface PassRoomInfo {
  readonly currentRoomId: string;
  readonly nextRoomId: string;
  /**
   * Id of the main room that is saved as the current one. "" if the player leaves the room of an event, because the
   * current main room does not change then.
   */
  readonly sceneNextRoomId: string;
  readonly currentChapterId: string | undefined;
  readonly nextChapterId: string | undefined;
  /**
   * True if the player returns from the room of an event. The map and the title of the next room are then not shown.
   */
  readonly passUnlockAnim: boolean;
  /** True if the next room is the first one of a chapter that has a story. */
  readonly hasStory: boolean;
}

const STORY_TIMEOUT_MS = 20_000;

/** Seconds in which the player sees the finished room before the celebration makes it darker. */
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
  const startsChapter =
    chapter !== undefined && chapter !== chapterOf(currentRoomId) && firstOf(chapter.belongArea) === next.id;
  return {
    currentRoomId,
    nextRoomId: next.id,
    sceneNextRoomId: event ? currentRoomId : next.id,
    currentChapterId: chapterOf(currentRoomId)?.id,
    nextChapterId: event?.linkchapter ?? chapter?.id,
    passUnlockAnim: false,
    hasStory: !event && startsChapter && chapter.story !== 0 && chapterStory() !== undefined,
  };
}

const firstOf = (rooms: readonly string[]): string | undefined => [...rooms].sort()[0];

/**
 * Celebrates a finished room and changes to the next one. The save changes only after the next room is loaded. If that
 * room cannot be loaded, the player stays in the finished one.
 */
export async function completeRoom(roomPage: RoomViewController, info: PassRoomInfo): Promise<void> {
  trackLevel(AnalyticsSpot.StartLevel, info.currentRoomId);
  trackLevel(AnalyticsSpot.FinishLevel, info.nextRoomId);
  await roomPage.markBusyDuring(async () => {
    // Loads the next room during the celebration. `loadRoom` below reports errors.
    RoomResourceLoader.roomLoaderWithId(info.nextRoomId)
      .preload()
      .catch(() => undefined);
    const story = info.hasStory ? preloadStory(info) : undefined;
    try {
      await blockInput(() => celebrate(roomPage, info));
      const template = await loadRoom(info.nextRoomId);
      const resources = await story;
      await blockInput(async () => {
        const room = instantiate(template);
        saveNextRoom(roomPage, info);
        if (resources && (await playStory(roomPage, info, resources))) room.destroy();
        else await replaceRoom(roomPage, () => roomPage.showRoom(room, info.nextRoomId));
      });
      if (!info.passUnlockAnim && !resources)
        await runAndLogErrors(() => celebration()?.playNewRoomAnimation(info.nextRoomId));
    } finally {
      celebration()?.hideView();
      roomPage.resetGameUI();
    }
  });
  RoomResourceLoader.deleteAllAssetBundleForRoomId(info.currentRoomId);
  // Updates the buttons that depend on the current room.
  Entry.getManager(EventManager)?.dispatchEvent(EventName.MAIN_MODULE_ROOM_CHANGE);
  roomPage.onRoomChange();
}

/**
 * If only one stage is left to build, loads the celebration and the next room. The celebration then does not depend on
 * the connection.
 */
export async function prefetchCompletion(roomPage: RoomViewController): Promise<void> {
  const { value, target } = SceneHelper.getMainModuleRoomProgress(roomPage.roomId);
  if (target - value !== 1) return;
  try {
    const next =
      roomPage.hasNextRoom() && RoomResourceLoader.roomLoaderWithId(roomCompletionInfo(roomPage.roomId).nextRoomId);
    await Promise.all([celebration()?.preload?.(), next ? next.preload() : undefined]);
  } catch (error) {
    Logger.info(
      'The celebration and the next room could not be loaded in advance. They are loaded when they are needed.',
      error,
    );
  }
}

/** Celebrates the last room of the game. The player stays there. If there is a new mail, it opens afterwards. */
export async function celebrateLastRoom(roomPage: RoomViewController): Promise<void> {
  await roomPage.markBusyDuring(async () => {
    try {
      await blockInput(async () => {
        await showFinishedRoom(roomPage);
        await runAndLogErrors(() => celebration()?.playHouseCompleted(roomPage.roomId));
      });
    } finally {
      celebration()?.hideView();
      roomPage.resetGameUI();
    }
  });
  await Entry.getController('MailViewController')?.openNewMail();
}

async function showFinishedRoom(roomPage: RoomViewController): Promise<void> {
  void roomPage.cleanGameUI();
  for (const dialog of ['BuildRoomViewController', 'ActivityBuildRoomViewController'] as const) {
    Entry.getController(dialog)?.destroyView();
  }
  await runAndLogErrors(() => roomPage.playBuildObjectCompelteAnimation());
  await delayPromise(SECONDS_BEFORE_CELEBRATION);
}

async function celebrate(roomPage: RoomViewController, info: PassRoomInfo): Promise<void> {
  await showFinishedRoom(roomPage);
  await runAndLogErrors(() => celebration()?.playCatHappyAnimation(info.currentRoomId, info.nextRoomId));
  if (info.passUnlockAnim) return;
  await runAndLogErrors(() => chapterMap()?.preload());
  await runAndLogErrors(() => chapterMap()?.playRoomUnlockAnimation(info));
}

/** Loads the story of a chapter. If this fails, returns undefined, and the chapter starts without it. */
async function preloadStory({ nextChapterId = '' }: PassRoomInfo): Promise<Prefab | undefined> {
  try {
    const loading = chapterStory()?.preloadChapterResources(nextChapterId);
    return loading && (await withTimeout(loading, STORY_TIMEOUT_MS, 'The story was not loaded in time.'));
  } catch (error) {
    Logger.warn(`The story of chapter ${nextChapterId} could not be loaded.`, error);
    return undefined;
  }
}

/** Shows the story of a chapter, and then the next room. Returns false if that room is not shown in the end. */
async function playStory(roomPage: RoomViewController, info: PassRoomInfo, resources: Prefab): Promise<boolean> {
  await roomPage.showCloseCurtainAnimation();
  removeRoom(roomPage);
  await runAndLogErrors(() => chapterStory()?.showChapterStory(info, resources));
  return roomPage.getView()?.getRoom()?.roomId === info.nextRoomId;
}

function saveNextRoom(roomPage: RoomViewController, info: PassRoomInfo): void {
  SceneHelper.getSceneData(info.currentRoomId)?.gotoScene(info.sceneNextRoomId);
  setCurrentRoom(info.nextRoomId);
  roomPage.trackUserFinishRoomInfo(info.nextRoomId);
}

/** Runs a part of the celebration. An error is only logged, because the player must still get to the next room. */
async function runAndLogErrors(run: () => Promise<unknown> | undefined): Promise<void> {
  try {
    await run();
  } catch (error) {
    Logger.warn('A part of the celebration failed.', error);
  }
}

const trackLevel = (spot: AnalyticsSpot, roomId: string): void =>
  SDKManager.Analytics.trackEvent(spot).parameter('level', roomId).flush();
