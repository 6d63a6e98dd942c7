import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { Prefab } from '#engine/assets/assets';
import { inspection } from '#engine/inspection';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { AudioManager } from '#framework/sound/AudioManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { loverEvent } from './config/loverEvent';
import { RoomConfigController } from './config/RoomConfigController';
import type { RoomModel } from './config/RoomDefines';
import { SceneHelper } from './config/SceneHelper';
import { FurnishingViewController } from './FurnishingViewController';
import { buildObject } from './flows/buildObject';
import { changeRoom } from './flows/changeRoom';
import { completeRoom, type PassRoomInfo, roomCompletionInfo } from './flows/completeRoom';
import { scheduleToDeleteRoomResource } from './flows/deleteLeftRooms';
import { takeRaffleTicket } from './flows/raffleTicket';
import { showBuildView } from './flows/showBuildView';
import { chapterMap, levelUpWindow, mainButtons, statusBar, talks } from './otherControllers';
import { hasUnsolvedPuzzle, showNextPuzzle, startPuzzles } from './puzzle/puzzleTour';
import type { RoomView } from './view/RoomView';

/**
 * The room page of the main game. It shows a main room or the room of an event. The folder flows has the steps of a
 * build and of a change to another room.
 */
@registerClass('RoomViewController')
export class RoomViewController extends FurnishingViewController<RoomView> {
  protected readonly gameModule = GameModule.Main;
  /** False if the server has switched off the puzzles in new rooms. */
  roomPuzzleEnable = true;
  /**
   * False until the player has left the room page once. Before that, `gameStartCheckGotoNextRoom` decides whether the
   * player changes to the next room, because the loading screen can still cover the page.
   */
  private hasBeenLeft = false;

  override onInit(): void {
    RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, this.roomId);
    this.constructLoader();
    inspection.provide('room', () => ({ id: this.roomId, built: this.builtObjectIds }));
  }

  override onGameStart(): void {
    scheduleToDeleteRoomResource();
  }

  /** Called when the player returns to the main game. Does nothing, because the room page needs no update. */
  enter(): void {}

  // The current room.

  get roomId(): string {
    return RoomConfigController.curRoomId;
  }

  get isActivityRoomShown(): boolean {
    return RoomConfigController.isActivityRoom(this.roomId);
  }

  get sceneData() {
    return SceneHelper.getSceneData();
  }

  /** From 0 to 1. */
  get roomProgress(): number {
    const { value, target } = SceneHelper.getMainModuleRoomProgress(this.roomId);
    return target ? value / target : 1;
  }

  // Building.

  /** Builds a piece of furniture. Does nothing if `isInRoomBuildProgress` is true. */
  async runUnlockObjectProcess(
    objectId: string,
    rewardId?: string | null,
    sideEffect?: Promise<unknown>,
  ): Promise<void> {
    if (this.isInRoomBuildProgress) {
      Logger.info(`${objectId} is not built, because another build or a change of rooms is running.`);
      return;
    }
    await buildObject(this, { objectId, rewardId: rewardId ?? undefined, sideEffect });
  }

  /**
   * Requests the raffle ticket that the reward can contain. Returns false if the request fails, or if the player cannot
   * pay for the furniture.
   */
  async checkTakeRaffleTicket(objectId: string, rewardId?: string): Promise<boolean> {
    return (
      this.isRoomObjectStarSatisfy(objectId) && (await takeRaffleTicket(rewardId, this.getRewardIndex(rewardId ?? '')))
    );
  }

  /** Returns the index of the reward in the current room's list `unlockreward`. -1 if the reward is not found. */
  getRewardIndex(rewardId: string): number {
    const row = RoomConfigController.roomModelWithRoomId(GameModule.Main, this.roomId);
    const { value } = SceneHelper.getMainModuleRoomProgress(this.roomId);
    const ahead = row?.unlockprogress.findIndex((step) => Number.parseInt(step, 10) > value) ?? -1;
    return row?.unlockreward.indexOf(rewardId, Math.max(0, ahead)) ?? -1;
  }

  /** Opens the build window for a player who comes from a board. */
  showBuildView(): Promise<void> {
    return showBuildView(this);
  }

  // The change to the next room.

  /** Always true in the room of an event, because the player can return to the main rooms. */
  hasNextRoom(): boolean {
    return (
      this.isActivityRoomShown ||
      RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, this.roomId) !== undefined
    );
  }

  /** True if the player has finished the last room. */
  roomAllBuilt(): boolean {
    return this.canGoNextRoom() && !this.hasNextRoom();
  }

  /** Celebrates the finished room and changes to the next one. Rejects if furniture is missing. */
  async tryGotoNextRoom(): Promise<void> {
    if (!this.canGoNextRoom()) throw new PromiseError(`房间 ${this.roomId} 部件未全部解锁`);
    await this.runUnlockNextRoomProcess();
  }

  /** Like `tryGotoNextRoom`, but first waits until all level-up windows are closed. */
  async gameStartCheckGotoNextRoom(): Promise<void> {
    if (this.canGoNextRoom()) await this.markBusyDuring(async () => levelUpWindow()?.waitForCelebrations());
    await this.tryGotoNextRoom();
  }

  /** Changes to the next room, or to the room `nextRoomRow`, even if furniture is missing. */
  async runUnlockNextRoomProcess(nextRoomRow?: RoomModel): Promise<void> {
    if (this.isInRoomBuildProgress)
      throw new PromiseError(`The player is already leaving room ${this.roomId}, or a build is running there.`);
    await completeRoom(this, this.getPassRoomInfo(nextRoomRow));
  }

  /** Same as `runUnlockNextRoomProcess()`. */
  runPassRoomProcess(): Promise<void> {
    return this.runUnlockNextRoomProcess();
  }

  /** Throws an error if there is no next room. */
  getPassRoomInfo(nextRoomRow?: RoomModel): PassRoomInfo {
    return roomCompletionInfo(this.roomId, nextRoomRow);
  }

  /** Goes to the next room, or to the room `roomId`. Used by the test panel. */
  async gm_GotoNextRoom(roomId?: string): Promise<void> {
    if (!GameUtils.isTest()) return;
    const row = roomId ? RoomConfigController.getMainModuleRoomConfig(roomId) : undefined;
    if (row || this.hasNextRoom()) await this.runUnlockNextRoomProcess(row);
  }

  /** Shows the first room of a chapter after the chapter's story, and ends the transition that covers the screen. */
  async enterNextRoom({ nextRoomId }: PassRoomInfo, roomPrefab: Prefab): Promise<void> {
    try {
      this.showRoom(instantiate(roomPrefab), nextRoomId);
    } finally {
      await this.showOpenCurtainAnimation(0.1);
    }
  }

  // Visits to other rooms.

  async tryChangeRoom(roomId: string): Promise<void> {
    if (this.isInRoomBuildProgress)
      throw new PromiseError(`A build or a change of rooms is running in room ${this.roomId}.`);
    await changeRoom(this, roomId);
  }

  /** Updates buttons, red dots and, during the lover event, the music. */
  onRoomChange(): void {
    const audio = Entry.getManager(AudioManager);
    if (loverEvent()?.isPlayable) {
      audio?.stopMusic();
      audio?.playMusic(audio.getCurBGM());
    }
    Entry.getController('TabViewController')?.setBuidIcon();
    mainButtons()?.refreshProgressBar();
    mainButtons()?.updateBuildButton();
    chapterMap()?.refreshRedDot();
    mainButtons()?.setIconInChapterActivity();
    statusBar()?.setInChapterActivityStatusbarView();
    refreshRedDots(RedDotType.CanUnlockCurRoomObject);
  }

  override onFocus(): void {
    super.onFocus();
    if (!this.view?.getRoom()) void this.loadAllRoomResources();
    const audio = Entry.getManager(AudioManager);
    if (audio && !audio.isMusicPlaying) audio.playMusic(audio.getCurBGM());
    if (this.hasBeenLeft) this.retryNextRoom();
  }

  override onResign(): void {
    super.onResign();
    this.hasBeenLeft = true;
  }

  // Puzzles in new rooms.

  get isRoomPuzzleEnable(): boolean {
    return this.roomPuzzleEnable;
  }

  /**
   * True if nothing is built in the room and its puzzles are not solved. False if the puzzles are switched off or not
   * loaded.
   */
  get hasUnfinishedPuzzle(): boolean {
    return (
      this.roomPuzzleEnable &&
      Entry.getController('RoomPuzzleViewController') !== undefined &&
      !this.builtObjectIds.length &&
      this.puzzleUnfinished()
    );
  }

  puzzleUnfinished(): boolean {
    return !this.isActivityRoomShown && hasUnsolvedPuzzle(this.roomId);
  }

  startPuzzleTour(): Promise<void> {
    return startPuzzles(this);
  }

  startRoomPuzzleGuideTour(tour: number): Promise<void> {
    return showNextPuzzle(this, tour);
  }

  async tryShowPuzzleChoiceTips(force = false, isPreview = false): Promise<void> {
    await this.view?.tryShowPuzzleChoiceTips(force, isPreview);
  }

  showPuzzleInitAnimation(): void {
    this.view?.showPuzzleInitAnimation();
  }

  showPuzzleSuccessAnimation(): void {
    this.view?.showPuzzleSuccessAnimation();
  }

  // Talks and close-ups.

  /** Resolves to false if the window of the talk could not open. */
  async showDialog(talkId: string): Promise<boolean> {
    return talkId === '' || ((await talks()?.showDialogPromise(talkId)) ?? false);
  }

  async focusNode(node: Node, scale: number, seconds: number): Promise<void> {
    await this.view?.focusNode(node, scale, seconds);
  }

  async defocus(seconds: number): Promise<void> {
    await this.view?.defocus(seconds);
  }

  protected get builtObjectIds(): readonly string[] {
    return this.sceneData?.allBuiltObjectIds ?? [];
  }

  protected saveBuiltObject(objectId: string): void {
    this.sceneData?.buildObject(objectId);
  }

  /** Changes to the next room if the player is still in a finished one, because the next one could not be loaded. */
  private retryNextRoom(): void {
    if (this.isInRoomBuildProgress || !this.canGoNextRoom() || !this.hasNextRoom()) return;
    this.tryGotoNextRoom().catch((error: unknown) => {
      Logger.info('The next room could not be opened. It is tried again later.', error);
      this.resetGameUI();
    });
  }
}
