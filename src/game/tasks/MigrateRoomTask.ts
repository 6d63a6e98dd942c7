import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/unsentPlay';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { Task } from '#framework/Task';
import { MainScene } from '#launcher/MainScene';

/** Grants stars, once, to players who have built furniture in the rooms of an old version of the game. */
@registerClass('MigrateRoomTask')
export class MigrateRoomTask extends Task {
  constructor(private readonly isNew = false) {
    super();
  }

  protected async onExecute(): Promise<void> {
    const room = PlayerManager.instance?.userData.roomData;
    if (!room || room.migrated) {
      this.onExecuteComplete(true);
      return;
    }
    const migration = Entry.getController('MigrateViewController');
    const worth = this.isNew ? 0 : (migration?.calculateCostBuildCoins() ?? 0);
    if (worth > 0) {
      MainScene.stopProgress();
      await migration?.migrate();
      // Grants the stars directly before `migrated` is set. So the player gets them exactly once, even if the game is
      // closed while the window is open.
      const source = { getType: GetType.Migrate, price: 0 };
      const purse = PlayerManager.instance?.userResData;
      unsentPlay.ignoreDuring(() => purse?.addResource(ResourceType.Star, worth, source));
      MainScene.resumeProgress();
    }
    room.migrated = true;
    this.onExecuteComplete(true);
    PlayerManager.sync();
  }
}
