import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { TimerManager } from '#framework/time/TimerManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import type { RoomObjectModel } from '#rooms/config/RoomDefines';
import { FurnishingViewController } from '#rooms/FurnishingViewController';
import { saveBuild } from '#rooms/flows/saveBuild';
import { playBuildAnimation, showBuild } from '#rooms/flows/showBuild';
import { celebration } from '#rooms/otherControllers';
import type { CupSceneData } from './CupData';
import type { CupRoomView } from './CupRoomView';

/** Opacity of the dark area behind the celebration, from 0 to 1. */
const SHADE_OPACITY = 0.5;

/** Opens the room of the current cup, and builds its furniture. The furniture costs cup stars. */
@registerClass('CupRoomViewController')
export class CupRoomViewController extends FurnishingViewController<CupRoomView> {
  protected readonly gameModule = GameModule.Cup;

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
    const { length } = this.objectRows;
    return length ? Math.floor((this.builtObjectIds.length / length) * 100) : 0;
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
    const row = this.rowOf(objectId);
    if (!row || this.isInRoomBuildProgress) {
      Logger.info(`数据端解锁部件校验失败: ${objectId}`);
      return;
    }
    let levelUp = false;
    try {
      await this.markBusyDuring(async () => {
        if (!saveBuild(row, rewardItemId, () => this.unlockRoomObject(row.id))) return;
        levelUp = await blockInput(() =>
          showBuild(this, { row, sideEffect: sideEffects, playAnimation: () => this.show(row) }),
        );
      });
    } finally {
      this.finishBuild(levelUp);
    }
  }

  /** Shows the celebration for a complete room. The player stays in this room, because a cup has only one. */
  async tryGotoNextRoom(): Promise<void> {
    if (!this.canGoNextRoom()) throw new PromiseError(`房间 ${this.roomId} 部件未全部解锁`);
    await this.markBusyDuring(() => blockInput(async () => celebration()?.playWellDoneAnimation(SHADE_OPACITY)));
    await delayPromise(0.5);
    this.resetGameUI();
    await celebration()?.showOKButton();
  }

  private async show(row: RoomObjectModel): Promise<void> {
    await playBuildAnimation(this, GameModule.Cup, row);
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

  protected get builtObjectIds(): readonly string[] {
    return this.sceneData?.builtObjects ?? [];
  }

  protected saveBuiltObject(objectId: string): void {
    this.sceneData?.builtObjects.push(objectId);
  }
}

const showNewLevel = (): void => Entry.getStatic('ViewAutoPopupFlow')?.executeLevelUpProcess();
