/*
 * Subscribes to the runtime's update events once the manager is initialized. Only a finished
 * download leads to a question, the other events are just logged. A runtime without an update
 * manager is skipped silently.
 */
import { PlayerManager } from '#data/PlayerManager';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { Logger } from '#framework/host/Logger';
import { callRuntime } from './MiniGame';
import { runtime } from './runtime';

/** Asks the player to restart when the runtime has loaded a new version of the game. */
@registerClass('UpdateManager')
export class UpdateManager extends BaseManager {
  override onInit(): void {
    const updates = runtime.game.getUpdateManager?.();
    updates?.onCheckForUpdate?.((result) => Logger.info('miniGame onCheckForUpdate', result));
    updates?.onUpdateFailed?.(() => Logger.warn('miniGame onUpdateFailed'));
    updates?.onUpdateReady?.(() => {
      Logger.info('miniGame onUpdateReady');
      const question = { title: '更新提示', content: '新版本已经准备好', showCancel: false, confirmText: '立即重启' };
      callRuntime(runtime.game.showModal, question).then(
        ({ confirm }) => {
          // Without a confirmation the game goes on in the running version.
          if (!confirm) return;
          // Comes before `applyUpdate`, because that call restarts the game.
          PlayerManager.synchronizeUserData();
          updates.applyUpdate();
        },
        (error: unknown) => Logger.info('The new version will start with the next launch.', error),
      );
    });
  }
}
