import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { GameModule } from '#framework/GameEnum';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';
import { PromiseError } from '#framework/PromiseError';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { TimerManager } from '#framework/TimerManager';
import { blockInput } from '#framework/views/blockInput';
import { BaseRoomViewController } from '#rooms/BaseRoomViewController';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import type { RoomObjectModel } from '#rooms/config/RoomDefines';
import { saveBuild } from '#rooms/flows/saveBuild';
import { showBuild, showWork } from '#rooms/flows/showBuild';
import { celebration, mainButtons } from '#rooms/otherControllers';
import type { CupSceneData } from './CupData';
import type { CupRoomView } from './CupRoomView';

/** Opacity of the dark area behind the celebration, from 0 to 1. */
const SHADE_OPACITY = 0.5;

/** Opens the room of the current cup, and builds its furniture. The furniture costs cup stars. */
@registerClass('CupRoomViewController')
export class CupRoomViewController extends BaseRoomViewController<CupRoomView> {
  override onInit(): void {
    this.constructLoader();
  }

  get sceneData(): CupSceneData | undefined {
    return PlayerManager.instance?.userData.cupData?.currentCupData?.sceneData;
  }

  get roomId(): string {
    return this.sceneData?.sceneId ?? '';
  }

  /** Percentage of the furniture that is built. */
  get roomProgress(): number {
    const { length } = this.rows;
    return length ? Math.floor((this.builtIds.length / length) * 100) : 0;
  }

  get isRoomObjectAllBuilt(): boolean {
    return this.builtIds.length >= this.rows.length;
  }

  get starCount(): number {
    return PlayerManager.instance?.userData.resData.getResourceByType(ResourceType.CupStar) ?? 0;
  }

  get hasRoomObjectCanUnlock(): boolean {
    return this.nextCanBuildRoomObjectIds().length > 0;
  }

  isObjectIdUnlocked(objectId: string): boolean {
    return this.builtIds.includes(objectId);
  }

  canRoomObjectToBuild(objectId: string): boolean {
    const row = this.findRow(objectId);
    return row !== undefined && (!row.unlockType || this.isObjectIdUnlocked(row.unlockType));
  }

  isRoomObjectStarSatisfy(objectId: string): boolean {
    const row = this.findRow(objectId);
    return row !== undefined && this.starCount >= row.unlockMagicnum;
  }

  canRoomObjectBuild(objectId: string): boolean {
    return this.canRoomObjectToBuild(objectId) && this.isRoomObjectStarSatisfy(objectId);
  }

  nextToBuildObjectIds(): string[] {
    return this.rows.map(({ id }) => id).filter((id) => !this.isObjectIdUnlocked(id) && this.canRoomObjectToBuild(id));
  }

  nextCanBuildRoomObjectIds(): string[] {
    return this.nextToBuildObjectIds().filter((id) => this.isRoomObjectStarSatisfy(id));
  }

  /** Pays for a piece of furniture and saves it as built. Returns false if this is not possible. */
  unlockRoomObject(objectId: string): boolean {
    const row = this.findRow(objectId);
    const { sceneData } = this;
    const resources = PlayerManager.instance?.userData.resData;
    if (!row || !sceneData || !resources || this.isObjectIdUnlocked(objectId)) return false;
    if (this.starCount < row.unlockMagicnum) return false;
    // The furniture is saved before the payment. If a listener of the payment fails, the player does not lose what they
    // have paid for.
    sceneData.builtObjects.push(objectId);
    resources.minusResource(ResourceType.CupStar, row.unlockMagicnum);
    return true;
  }

  /** Shows the room of the cup that the player has entered. The page may still have the room of another cup. */
  enter(): void {
    const shown = this.view?.getRoom();
    if (shown && shown.roomId !== this.roomId) this.destroyOldRoom();
    this.constructLoader();
    if (this.view?.isValid()) void this.loadAllRoomResources();
  }

  /** Builds a piece of furniture and shows the animations. Does nothing while another piece is being built. */
  async runUnlockObjectProcess(objectId: string, rewardItemId?: string, sideEffects?: Promise<unknown>): Promise<void> {
    const row = this.findRow(objectId);
    if (!row || this.isInRoomBuildProgress) {
      Logger.info(`数据端解锁部件校验失败: ${objectId}`);
      return;
    }
    let levelUp = false;
    try {
      await this.busyWhile(async () => {
        if (!saveBuild(row, rewardItemId, () => this.unlockRoomObject(row.id))) return;
        levelUp = await blockInput(() => showBuild(this, { row, sideEffect: sideEffects, work: () => this.show(row) }));
      });
    } finally {
      this.finishBuild(levelUp);
    }
  }

  canGoNextRoom(): boolean {
    return this.isRoomObjectAllBuilt;
  }

  /** Shows the celebration for a complete room. The player stays in this room, because a cup has only one. */
  async tryGotoNextRoom(): Promise<void> {
    if (!this.canGoNextRoom()) throw new PromiseError(`房间 ${this.roomId} 部件未全部解锁`);
    await this.busyWhile(() => blockInput(async () => celebration()?.playWellDoneAnimation(SHADE_OPACITY)));
    await delayPromise(0.5);
    this.resetGameUI();
    await celebration()?.showOKButton();
  }

  onFocus(): void {
    const node = this.view?.node;
    if (node) node.active = true;
    mainButtons()?.showView();
    Entry.getController('ScreenTouchViewController')?.onRoomViewFocus();
  }

  onResign(): void {
    const node = this.view?.node;
    if (node) node.active = false;
    mainButtons()?.hideView();
  }

  private async show(row: RoomObjectModel): Promise<void> {
    await showWork(this, GameModule.Cup, row);
    await this.playSingleBuildObjectCompelteAnimation(row.id);
  }

  private finishBuild(levelUp: boolean): void {
    if (this.isRoomObjectAllBuilt) {
      this.tryGotoNextRoom()
        .catch((error: unknown) => {
          Logger.info('The room of the cup is finished without a celebration.', error);
          this.resetGameUI();
        })
        .then(() => levelUp && showNewLevel());
      return;
    }
    this.resetGameUI();
    if (levelUp) Entry.getManager(TimerManager)?.delayCall(0.5, showNewLevel);
  }

  private get builtIds(): readonly string[] {
    return this.sceneData?.builtObjects ?? [];
  }

  private get rows(): readonly RoomObjectModel[] {
    return RoomConfigController.getObjectModelsWithRoomId(GameModule.Cup, this.roomId);
  }

  private findRow(objectId: string): RoomObjectModel | undefined {
    return this.rows.find(({ id }) => id === objectId);
  }
}

const showNewLevel = (): void => Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();

declare module '#framework/Controllers' {
  interface Controllers {
    CupRoomViewController: CupRoomViewController;
  }
}
