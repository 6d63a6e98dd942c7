import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { runtime } from '../runtime';

const READY = 1;

/** Restarts the game as soon as the runtime has loaded a new version. */
@registerClass('UpdateManager')
export class UpdateManager extends BaseManager {
  override onInit(): void {
    runtime.quick.onUpdateReady?.((state) => {
      Logger.info(`isUpdate--- ${state}`);
      if (state !== READY) return;
      PlayerManager.synchronizeUserData();
      runtime.quick.applyUpdate?.();
    });
  }
}
