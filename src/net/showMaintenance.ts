import { PlatformManager } from '#platform/PlatformManager';
import { services } from './ports';
import { showPrompt } from './prompt';

/** Builds for these app stores show no message about maintenance. */
const CHANNELS_WITH_OWN_NOTICE = ['taptap', 'hykb'];

/** Tells the player that the server is closed. Returns false if this build shows no such message. */
export function showMaintenance(): boolean {
  if (CHANNELS_WITH_OWN_NOTICE.includes(services.nativeChannel?.() ?? '')) return false;
  showPrompt('服务器维护中...', '休息一会', () => PlatformManager.instance.platform?.exitGame());
  return true;
}
