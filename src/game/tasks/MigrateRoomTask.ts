import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { Task } from '#framework/async/Task';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { MainScene } from '#launcher/MainScene';

/** Grants stars, once, to players who have built furniture in the rooms of an old version of the game. */
@registerClass('MigrateRoomTask')
export class MigrateRoomTask extends Task {
  constructor(private readonly isNew = false) {
    super();
  }

  protected async onExecute(): Promise<void> {
    if (this.isNeeded) {
      const migration = Entry.getController('MigrateViewController');
      const missingStars = this.isNew ? 0 : (migration?.calculateCostBuildCoins() ?? 0);
      if (missingStars > 0) {
        MainScene.stopProgress();
        await migration?.migrate();
        MainScene.resumeProgress();
      }
      this.grantStars(missingStars);
    }
    this.onExecuteComplete(true);
  }

  private get isNeeded(): boolean {
    return PlayerManager.instance?.userData.roomData.migrated === false;
  }

  /**
   * Grants the stars and sets `migrated` in one step. So the player gets them exactly once, even if the game was closed
   * or another save was loaded while the window was open.
   */
  private grantStars(amount: number): void {
    const save = PlayerManager.instance?.userData;
    if (!save || !this.isNeeded) return;
    const source = { getType: GetType.Migrate, price: 0 };
    if (amount > 0) unsentPlay.ignoreDuring(() => save.resData.addResource(ResourceType.Star, amount, source));
    save.roomData.migrated = true;
    PlayerManager.sync();
  }
}
