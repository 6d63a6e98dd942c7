import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/BaseManager';
import { Logger } from '#framework/Logger';
import { registerClass } from '#framework/registry';
import { runtime } from '../runtime';

const READY = 1;

/** Changes to a newer game as soon as the runtime has it. */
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
