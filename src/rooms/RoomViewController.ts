import { startGuide } from '#common/guides';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { PuzzleModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { inspection } from '#engine/inspection';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { AudioManager } from '#framework/AudioManager';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { delayPromise, GameUtils } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseRoomViewController } from './BaseRoomViewController';
import { loverEvent } from './config/loverEvent';
import { RoomConfigController } from './config/RoomConfigController';
import type { RoomModel, RoomObjectModel } from './config/RoomDefines';
import { RoomInfoProvider } from './config/RoomInfoProvider';
import { SceneHelper } from './config/SceneHelper';
import { buildObject } from './flows/buildObject';
import { changeRoom } from './flows/changeRoom';
import { completeRoom, type PassRoomInfo, roomCompletionInfo } from './flows/completeRoom';
import { scheduleToDeleteRoomResource } from './flows/deleteLeftRooms';
import { takeRaffleTicket } from './flows/raffleTicket';
import { showBuildView } from './flows/showBuildView';
import { celebration, chapterMap, mainButtons, newLevel, statusBar, talks } from './otherControllers';
import { RoomPuzzleStep } from './puzzle/RoomPuzzleDefines';
import type { RoomView } from './view/RoomView';

/**
 * Controls the room page of the main game: what is built in the current room, what can be built next, and how the
 * player gets to other rooms.
 */
@registerClass('RoomViewController')
export class RoomViewController extends BaseRoomViewController<RoomView> {
  private _roomPuzzleEnable = true;
  /**
   * False until the player has left the room page once. Before that, `gameStartCheckGotoNextRoom` decides whether the
   * player changes to the next room, because the loading screen can still cover the page.
   */
  private hasBeenLeft = false;

  override onInit(): void {
    RoomConfigController.tryChangeRoomConfigDatas(GameModule.Main, this.roomId);
    this.constructLoader();
    inspection.provide('room', () => ({ id: this.roomId, built: this.sceneData?.allBuiltObjectIds ?? [] }));
  }

  override onGameStart(): void {
    scheduleToDeleteRoomResource();
  }

  /** Called when the player returns to the main game. Does nothing, because the room page needs no update. */
  enter(): void {}

  get roomId(): string {
    return RoomConfigController.curRoomId;
  }

  get sceneData() {
    return SceneHelper.getSceneData();
  }

  get starCount(): number {
    return RoomInfoProvider.getBuildStarCount(GameModule.Main, this.roomId);
  }

  /** From 0 to 1. */
  get roomProgress(): number {
    const { value, target } = SceneHelper.getMainModuleRoomProgress(this.roomId);
    return target ? value / target : 1;
  }

  get isActivityRoomShown(): boolean {
    return RoomConfigController.isActivityRoom(this.roomId);
  }

  get isRoomObjectAllBuilt(): boolean {
    return (this.sceneData?.allBuiltObjectIds.length ?? 0) >= this.objectRows.length;
  }

  get hasRoomObjectCanUnlock(): boolean {
    return this.nextCanBuildRoomObjectIds().length > 0;
  }

  canRoomObjectToBuild(objectId: string): boolean {
    const row = this.rowOf(objectId);
    return row !== undefined && (!row.unlockType || this.isObjectIdUnlocked(row.unlockType));
  }

  isObjectIdUnlocked(objectId: string): boolean {
    return this.sceneData?.hasObjectBuilt(objectId) ?? false;
  }

  isRoomObjectStarSatisfy(objectId: string): boolean {
    const row = this.rowOf(objectId);
    return row !== undefined && this.starCount >= SceneHelper.getObjectBuildCost(row);
  }

  canRoomObjectBuild(objectId: string): boolean {
    return this.canRoomObjectToBuild(objectId) && this.isRoomObjectStarSatisfy(objectId);
  }

  nextToBuildObjectIds(): string[] {
    return this.objectRows
      .map(({ id }) => id)
      .filter((id) => !this.isObjectIdUnlocked(id) && this.canRoomObjectToBuild(id));
  }

  nextCanBuildRoomObjectIds(): string[] {
    return this.nextToBuildObjectIds().filter((id) => this.isRoomObjectStarSatisfy(id));
  }

  /**
   * Pays for a piece of furniture and saves it as built. Returns false if this is not possible. The save is then
   * unchanged.
   */
  unlockRoomObject(objectId: string): boolean {
    const row = RoomConfigController.roomObjectModelWithObjectId(GameModule.Main, objectId);
    const { sceneData } = this;
    const resources = PlayerManager.instance?.userData.resData;
    if (!row || !sceneData || !resources || sceneData.hasObjectBuilt(objectId)) return false;
    const currency = RoomInfoProvider.getBuildStar(GameModule.Main, this.roomId);
    const cost = SceneHelper.getObjectBuildCost(row);
    if (resources.getResourceByType(currency) < cost) return false;
    // Saves the furniture first. If a listener of the payment throws an error, the player still has what they paid for.
    sceneData.buildObject(objectId);
    try {
      return resources.minusResource(currency, cost);
    } catch (error) {
      Logger.error(`${objectId} is built, but a listener of the payment failed.`, error);
      return true;
    }
  }

  /** Returns the index of the reward in the current room's list `unlockreward`. -1 if the reward is not found. */
  getRewardIndex(rewardId: string): number {
    const row = RoomConfigController.roomModelWithRoomId(GameModule.Main, this.roomId);
    const { value } = SceneHelper.getMainModuleRoomProgress(this.roomId);
    const ahead = row?.unlockprogress.findIndex((step) => Number.parseInt(step, 10) > value) ?? -1;
    return row?.unlockreward.indexOf(rewardId, Math.max(0, ahead)) ?? -1;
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

  canGoNextRoom(): boolean {
    return this.isRoomObjectAllBuilt;
  }

  /** Always true in the room of an event, because the player can return to the main rooms. */
  hasNextRoom(): boolean {
    return (
      this.isActivityRoomShown ||
      RoomConfigController.nextRoomModelWithRoomId(GameModule.Main, this.roomId) !== undefined
    );
  }

  roomAllBuilt(): boolean {
    return this.canGoNextRoom() && !this.hasNextRoom();
  }

  async tryGotoNextRoom(): Promise<void> {
    if (!this.canGoNextRoom()) throw new PromiseError(`房间 ${this.roomId} 部件未全部解锁`);
    await this.runPassRoomProcess();
  }

  /** Goes to the next room when all level-up windows are closed. Rejects if the current room is not finished. */
  async gameStartCheckGotoNextRoom(): Promise<void> {
    if (this.canGoNextRoom()) await this.busyWhile(async () => newLevel()?.celebrated());
    await this.tryGotoNextRoom();
  }

  async runPassRoomProcess(): Promise<void> {
    if (!this.hasNextRoom()) throw new PromiseError('已到达最高级，但是没有开放新的房间');
    await this.runUnlockNextRoomProcess();
  }

  getPassRoomInfo(nextRoomRow?: RoomModel): PassRoomInfo {
    return roomCompletionInfo(this.roomId, nextRoomRow);
  }

  async runUnlockNextRoomProcess(nextRoomRow?: RoomModel): Promise<void> {
    if (this.isInRoomBuildProgress)
      throw new PromiseError(`The player is already leaving room ${this.roomId}, or a build is running there.`);
    const info = this.getPassRoomInfo(nextRoomRow);
    await completeRoom(this, info);
  }

  /** Goes to the next room, or to the room `roomId`. Used by the test panel. */
  async gm_GotoNextRoom(roomId?: string): Promise<void> {
    if (!GameUtils.isTest()) return;
    const row = roomId ? RoomConfigController.getMainModuleRoomConfig(roomId) : undefined;
    if (row || this.hasNextRoom()) await this.runUnlockNextRoomProcess(row);
  }

  async tryChangeRoom(roomId: string): Promise<void> {
    if (this.isInRoomBuildProgress)
      throw new PromiseError(`A build or a change of rooms is running in room ${this.roomId}.`);
    await changeRoom(this, roomId);
  }

  /** Opens the build window for a player who comes from a board. */
  showBuildView(): Promise<void> {
    return showBuildView(this);
  }

  /** Replaces the room while the transition covers the screen. The transition ends even if `enter` fails. */
  async changeDuringTransition(enter: () => void): Promise<void> {
    await this.showCloseCurtainAnimation();
    try {
      this.leaveRoom();
      enter();
    } finally {
      await this.showOpenCurtainAnimation(0.1);
    }
  }

  /** Removes the current room. The transition must cover the screen. */
  leaveRoom(): void {
    chapterMap()?.hideView();
    this.recycleBuildCompleteAnimations();
    this.destroyOldRoom();
  }

  /** Shows the first room of a chapter after the chapter's story, and ends the transition that covers the screen. */
  async enterNextRoom({ nextRoomId }: PassRoomInfo, roomPrefab: Prefab): Promise<void> {
    try {
      this.showRoom(instantiate(roomPrefab), nextRoomId);
    } finally {
      await this.showOpenCurtainAnimation(0.1);
    }
  }

  showDialog(talkId: string): Promise<void> {
    return (talkId ? talks()?.showDialogPromise(talkId) : undefined) ?? Promise.resolve();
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

  onFocus(): void {
    const node = this.view?.node;
    if (node) node.active = true;
    if (!this.view?.getRoom()) void this.loadAllRoomResources();
    mainButtons()?.showView();
    Entry.getController('ScreenTouchViewController')?.onRoomViewFocus();
    const audio = Entry.getManager(AudioManager);
    if (audio && !audio.isMusicPlaying) audio.playMusic(audio.getCurBGM());
    if (this.hasBeenLeft) this.retryNextRoom();
  }

  onResign(): void {
    this.hasBeenLeft = true;
    const node = this.view?.node;
    if (node) node.active = false;
    mainButtons()?.hideView();
  }

  set roomPuzzleEnable(enabled: boolean) {
    this._roomPuzzleEnable = enabled;
  }

  get isRoomPuzzleEnable(): boolean {
    return this._roomPuzzleEnable;
  }

  /** Starts or continues the puzzles of the current room. */
  async startPuzzleTour(): Promise<void> {
    this.view?.hideAllShortcutButtons();
    this.showPuzzleInitAnimation();
    await celebration()?.playBrushAnimation('puzzle_warm_up');
    celebration()?.hideView();
    await this.startRoomPuzzleGuideTour(1);
  }

  /** Opens the next puzzle. `tour` is 1 for the first puzzle after the game was opened, and 2 for later ones. */
  async startRoomPuzzleGuideTour(tour: number): Promise<void> {
    trackEvent('AnimationTwoandOne', { TwoandOne_id: 0 });
    if (!(await this.openNextPuzzle())) {
      await this.endWithoutPuzzle(tour);
      return;
    }
    await delayPromise(0.1);
    startGuide(tour === 1 ? 'RoomFirstPuzzleChecker' : 'RoomSecondPuzzleChecker');
  }

  async tryShowPuzzleChoiceTips(force = false, isPreview = false): Promise<void> {
    await this.view?.tryShowPuzzleChoiceTips(force, isPreview);
  }

  /**
   * True if nothing is built in the room and its puzzles are not solved. False if the puzzles are switched off or not
   * loaded.
   */
  get hasUnfinishedPuzzle(): boolean {
    return (
      this._roomPuzzleEnable &&
      Entry.getController('RoomPuzzleViewController') !== undefined &&
      !this.sceneData?.hasAnyObjectBuilt() &&
      this.puzzleUnfinished()
    );
  }

  puzzleUnfinished(): boolean {
    const scene = PlayerManager.instance?.userData.sceneData;
    const count = this.puzzleCount;
    if (!scene || !count || this.isActivityRoomShown) return false;
    return (
      scene.currentPuzzleId < count ||
      (scene.currentPuzzleId === count && scene.currentPuzzleStep !== RoomPuzzleStep.SOLVED)
    );
  }

  showPuzzleInitAnimation(): void {
    this.view?.showPuzzleInitAnimation();
  }

  showPuzzleSuccessAnimation(): void {
    this.view?.showPuzzleSuccessAnimation();
  }

  async focusWithObjectId(objectId: string): Promise<void> {
    await this.view?.focusWithObjectId(objectId);
  }

  async focusNode(node: Node, scale: number, seconds: number): Promise<void> {
    await this.view?.focusNode(node, scale, seconds);
  }

  async defocus(seconds: number): Promise<void> {
    await this.view?.defocus(seconds);
  }

  /** Changes to the next room if the player is still in a finished one, because the next one could not be loaded. */
  private retryNextRoom(): void {
    if (this.isInRoomBuildProgress || !this.canGoNextRoom() || !this.hasNextRoom()) return;
    this.tryGotoNextRoom().catch((error: unknown) => {
      Logger.info('The next room could not be opened. It is tried again later.', error);
      this.resetGameUI();
    });
  }

  private get puzzleCount(): number {
    return PuzzleModel.modelsArray.filter(({ room }) => room === this.roomId).length;
  }

  /** Returns false if no puzzle has opened. */
  private async openNextPuzzle(): Promise<boolean> {
    const puzzles = Entry.getController('RoomPuzzleViewController');
    try {
      await this.tryShowPuzzleChoiceTips(true);
      await puzzles?.initPuzzle();
      statusBar()?.showView();
      return (await puzzles?.startPuzzle()) ?? false;
    } catch (error) {
      Logger.error(`A puzzle of room ${this.roomId} could not be opened.`, error);
      return false;
    }
  }

  /** Called if no puzzle has opened. If the room has no puzzle left, all its puzzles are saved as solved. */
  private async endWithoutPuzzle(tour: number): Promise<void> {
    const puzzles = Entry.getController('RoomPuzzleViewController');
    const isSolved = this.view?.getRoom() !== undefined && !this.view.nextPuzzleChoice();
    if (isSolved) {
      PlayerManager.instance?.userData.sceneData.updateScenePuzzle(this.puzzleCount, RoomPuzzleStep.SOLVED);
      PlayerManager.sync();
    }
    if (isSolved && tour > 1) {
      await puzzles?.onPuzzleComplete();
      return;
    }
    this.showPuzzleSuccessAnimation();
    puzzles?.enterGame();
  }

  private get objectRows(): readonly RoomObjectModel[] {
    return RoomConfigController.getObjectModelsWithRoomId(GameModule.Main, this.roomId);
  }

  private rowOf(objectId: string): RoomObjectModel | undefined {
    return this.objectRows.find(({ id }) => id === objectId);
  }
}

declare module '#framework/Controllers' {
  interface Controllers {
    RoomViewController: RoomViewController;
  }
}
