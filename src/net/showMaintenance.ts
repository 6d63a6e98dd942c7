import { native } from '#platform/nativeApp';
import { PlatformManager } from '#platform/PlatformManager';
import { showPrompt } from './prompt';

/** Tells the player that the server is closed. Returns false if this build shows no such message. */
export function showMaintenance(): boolean {
  if (native.app?.store?.announcements === 'store') return false;
  showPrompt('服务器维护中...', '休息一会', () => PlatformManager.instance.platform?.exitGame());
  return true;
}
