import { PlatformManager } from '#platform/PlatformManager';
import { services } from './ports';
import { showPrompt } from './prompt';

/** Builds for these app stores show no message about maintenance. */
const CHANNELS_WITH_OWN_NOTICE = ['taptap', 'hykb'];

export function showMaintenance(): void {
  if (CHANNELS_WITH_OWN_NOTICE.includes(services.nativeChannel?.() ?? '')) return;
  showPrompt('服务器维护中...', '休息一会', () => PlatformManager.instance.platform?.exitGame());
}
