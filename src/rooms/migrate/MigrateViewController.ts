import { BuildModel } from '#config/generated/models';
import { PlayerManager } from '#data/PlayerManager';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { BaseViewController } from '#framework/views/BaseViewController';
import { RoomConfigController } from '../config/RoomConfigController';
import type { MigrateView } from './MigrateView';

/** Stars that the player gets back for each coin that was paid in an old room. */
const STARS_PER_COIN = 5;

/**
 * Opens a window for players of an old version, which had other rooms. They get stars for what they have paid there.
 */
@registerClass('MigrateViewController')
export class MigrateViewController extends BaseViewController<MigrateView> {
  private onClosed: (() => void) | undefined;

  /**
   * Stars that the player gets back: for all furniture of finished rooms, and for the furniture built in the current
   * room.
   */
  calculateCostBuildCoins(): number {
    const old = PlayerManager.instance?.userData.roomData;
    if (!old) return 0;
    const first = Number.parseInt(RoomConfigController.initRoomId, 10);
    const last = Number.parseInt(old.currentRoomId, 10);
    const isFinishedRoom = (room: number) =>
      room >= first &&
      room < last &&
      RoomConfigController.roomModelWithRoomId(GameModule.Main, String(room)) !== undefined;
    const cost = BuildModel.modelsArray
      .filter(({ id, belongArea }) => isFinishedRoom(belongArea) || old.hasObjectBuilt(id))
      .reduce((sum, row) => sum + row.unlockMagicnum, 0);
    return STARS_PER_COIN * cost;
  }

  /** Opens the window. Resolves when the player has closed it, or if it cannot be shown. */
  migrate(): Promise<void> {
    return new Promise((seen) => {
      this.onClosed = seen;
      this.showView(undefined, () => {
        if (!this.view?.isActive()) this.completeMigrate();
      });
    });
  }

  override viewDidDisappear(): void {
    this.completeMigrate();
  }

  completeMigrate(): void {
    const { onClosed } = this;
    this.onClosed = undefined;
    onClosed?.();
  }
}
