import { isPlayerBusy } from '#board/boardMoments';
import { startGuide } from '#common/guides';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { SpriteAtlas } from '#engine/assets/assets';
import { Rect } from '#engine/math';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { waitAtMost } from '#framework/async/waitAtMost';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { TimerManager } from '#framework/time/TimerManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import type { PassRoomInfo } from '#rooms/flows/completeRoom';
import { showFinishedRoom } from '#rooms/pass/showFinishedRoom';
import { RoomResourceLoader } from '#rooms/RoomResourceLoader';
import type { ChapterMapView } from './ChapterMapView';
import { chapterIndexOf, getRoomNo, roomRoadMapDataWithRoomId, roomsOf, setChapterIconData } from './roomCards';

/** Seconds until the closed map and its pictures are released. */
const KEEP_SECONDS = 5;
const MAX_WAIT_SECONDS = 3;
const EMPTY_RECT = new Rect(0, 0, 0, 0);
const loverEvent = () => Entry.getController('ChapterActivityController');

/** Controls the map of chapters and rooms. It can also show how the next room opens. */
@registerClass('ChapterMapViewController')
export class ChapterMapViewController extends BaseViewController<ChapterMapView> {
  readonly roomRoadMapDataWithRoomId = roomRoadMapDataWithRoomId;
  readonly getRoomNo = getRoomNo;
  readonly setChapterIconData = setChapterIconData;
  private readonly atlases = new Map<string, RetriedAsset<'spriteAtlas'>>();
  private cleanTimer = 0;

  /** Opens the map. The pictures of the player's current chapter are loaded at the same time. */
  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    void this.getSelectChapterSpriteAtlasMap(Math.max(0, chapterIndexOf(RoomConfigController.curMainRoomId)));
    super.showView(arg, callback);
  }

  /** Opens the map to celebrate a finished room. */
  async preload(): Promise<void> {
    const chapter = chapterIndexOf(RoomConfigController.curMainRoomId);
    await waitAtMost(MAX_WAIT_SECONDS, 'The pictures of the map', this.picturesOf(chapter).firstAttempt());
    await this.open();
    void this.view?.playEnterAnimation();
  }

  async playRoomUnlockAnimation(info: PassRoomInfo): Promise<void> {
    if (!info.currentChapterId || !info.nextChapterId) return;
    if (!this.view?.isActive()) await this.open();
    await this.view?.playRoomUnlockAnimation(info);
  }

  watchCompleteRoom(roomId: string): void {
    void showFinishedRoom(roomId);
  }

  /** Scrolls to the room of the current event. */
  jumpToEvent(): Promise<void> | undefined {
    return this.view?.jumpToEvent();
  }

  /** Loads the pictures of a chapter's rooms, as they look when they are finished. */
  async getSelectChapterSpriteAtlasMap(chapter: number): Promise<{ readonly highlight: SpriteAtlas | undefined }> {
    return { highlight: await this.picturesOf(chapter).load() };
  }

  /** Loads the pictures with the character and the name of a chapter. */
  getSelectChapterItemSpriteAtlasMap(chapter: number): Promise<SpriteAtlas | undefined> {
    return this.atlas(RoomResourceLoader.chapterItemResourceWithId(`${chapter + 1}`)).load();
  }

  /** Loads the pictures of chapters near the selected one, and releases those of distant chapters. */
  updateLoadedPictures(chapter: number, last: number, iconsPerSide: number): void {
    for (let otherChapter = 0; otherChapter <= last; otherChapter++) {
      const distance = Math.abs(otherChapter - chapter);
      if (distance > 0 && distance <= 2) void this.getSelectChapterSpriteAtlasMap(otherChapter);
      else if (distance > iconsPerSide) this.release(RoomResourceLoader.chapterResourceWithId(`${otherChapter + 1}`));
      if (distance > iconsPerSide && distance <= iconsPerSide + 2)
        void this.getSelectChapterItemSpriteAtlasMap(otherChapter);
      else if (distance > 2 * iconsPerSide)
        this.release(RoomResourceLoader.chapterItemResourceWithId(`${otherChapter + 1}`));
    }
  }

  refreshRedDot(): void {
    refreshRedDots(RedDotType.ChapterGuide);
  }

  /**
   * True if the player is in an event room although the event can't be played now, and has not seen the tutorial about
   * this.
   */
  checkRedDotValid(): boolean {
    return this.isInRoomOfEndedEvent && !Entry.getManager('GuideManager')?.isGuideCheckerExecuted('LeaveSceneChecker');
  }

  checkActRoomInvitationGuide(): void {
    if (loverEvent()?.isPlayable) startGuide('checkActRoomInvitationGuide');
  }

  checkActRoomEntranceGuide(roomId: string): void {
    if (!loverEvent()?.isPlayable && RoomConfigController.isActivityRoom(roomId)) {
      startGuide('checkActRoomChapterViewGuide');
    }
  }

  checkCurMainRoomEntranceGuide(): void {
    if (this.isInRoomOfEndedEvent) startGuide('checkLeaveSceneGuide');
  }

  getInvitationNodeRect(): Rect {
    return this.view?.getNodeWithName('invitation_btn')?.worldBounds ?? EMPTY_RECT;
  }

  /** Rectangle of the last room in the selected chapter. An event room is always the last one. */
  getActivityRoomNodeRect(): Rect {
    const chapter = this.view?.selected ?? 0;
    return this.cellRect(chapter, roomsOf(chapter).at(-1) ?? '');
  }

  getMainRoomNodeRect(): Rect {
    const room = RoomConfigController.curMainRoomId;
    return this.cellRect(chapterIndexOf(room), room);
  }

  override viewWillAppear(): void {
    Entry.getManager(TimerManager)?.cancel(this.cleanTimer);
    Entry.getManager('TabBarManager')?.currentTabViewController?.getTabBarOutOfVision();
  }

  override viewDidDisappear(): void {
    Entry.getManager('TabBarManager')?.currentTabViewController?.bringTabBarToVision();
    Entry.getController('MainViewController')?.setIconInChapterActivity();
    Entry.getController('TabViewController')?.setBuidIcon();
    Entry.getController('StatusBarViewController')?.setInChapterActivityStatusbarView();
    this.cleanTimer = Entry.getManager(TimerManager)?.delayCall(KEEP_SECONDS, () => this.clean()) ?? 0;
  }

  private get isInRoomOfEndedEvent(): boolean {
    return !loverEvent()?.isPlayable && RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
  }

  private cellRect(chapter: number, room: string): Rect {
    return this.view?.listOf(chapter)?.getRoomCell(room)?.node?.worldBounds ?? EMPTY_RECT;
  }

  private open(): Promise<void> {
    return new Promise((opened) => this.showView(true, () => opened()));
  }

  private clean(): void {
    this.destroyView();
    for (const path of [...this.atlases.keys()]) this.release(path);
  }

  private picturesOf(chapter: number): RetriedAsset<'spriteAtlas'> {
    return this.atlas(RoomResourceLoader.chapterResourceWithId(`${chapter + 1}`));
  }

  private atlas(path: string): RetriedAsset<'spriteAtlas'> {
    const atlas = this.atlases.get(path) ?? new RetriedAsset('spriteAtlas', path);
    this.atlases.set(path, atlas);
    return atlas;
  }

  private release(path: string): void {
    this.atlases.get(path)?.release();
    this.atlases.delete(path);
  }
}

RedDotManager.setCondition(
  RedDotType.ChapterGuide,
  () => Entry.getController('ChapterMapViewController')?.checkRedDotValid() ?? false,
);

/** Prevents automatic windows while the map is open. Windows with a mask need no such code, but the map has no mask. */
isPlayerBusy.attach(
  'ChapterMapViewController',
  () => Entry.getController('ChapterMapViewController')?.getView()?.isActive() ?? false,
);
