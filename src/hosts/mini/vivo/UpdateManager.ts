import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/BaseManager';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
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
