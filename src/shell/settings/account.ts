import { PlayerManager } from '#data/PlayerManager';
import { Entry } from '#framework/Entry';
import { PrefUtils } from '#framework/host/PrefUtils';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import { LoadingManager } from '#framework/views/LoadingManager';
import { Socket } from '#net/Socket';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';

const prompt = () => Entry.getController('CommonViewController');

/** Asks for confirmation before the account is deleted. */
export function askToDeleteAccount(): void {
  prompt()?.showView({
    tip: 'UI_delete_account',
    greenBtnText: 'UI_delete_account_sure',
    isDanger: true,
    greenBtnCall: () => void deleteAccount(),
    closeCall: () => {},
  });
}

/** Deletes the player's data on the server and on this device. If this fails, the player keeps everything. */
export async function deleteAccount(): Promise<void> {
  const spinner = LoadingManager.instance?.showLoading();
  const deleted = await blockInput(async () => PlayerManager.instance?.deleteData() ?? false);
  LoadingManager.instance?.hideLoading(spinner);
  if (!deleted) {
    prompt()?.showTip('UI_delete_account_failed', undefined, undefined, 'UI_confirm');
    return;
  }
  // Otherwise, a reconnect could store the session again, and the next start would continue it.
  Socket.end();
  PrefUtils.clearAll();
  await delayPromise(0.2);
  const leave = () => PlatformManager.instance.platform?.exitGame();
  prompt()?.showTip('UI_delete_account_done', leave, undefined, 'UI_confirm');
}

/** Uploads the save. If this has worked, deletes the player's data on this device and restarts the game. */
export async function logOut(): Promise<void> {
  const kept = await blockInput(async () => PlayerManager.instance?.leave() ?? false);
  if (!kept) {
    prompt()?.showTip('UI_wlyc', undefined, undefined, 'UI_confirm');
    return;
  }
  PrefUtils.clearAll(PrefUtils.deviceKeys);
  for (const agent of SDKManager.Login.agents.values()) agent.logout?.();
  PlatformManager.instance.platform?.restartGame();
}
