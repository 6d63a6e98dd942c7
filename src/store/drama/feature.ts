import type { Feature } from '#common/Feature';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';

const SETTINGS = ['dramaAppId', 'dramaPlayId', 'dramaPromotionId', 'dramaKey'] as const;
let isReported = false;

/** Needed only in WeChat, and only if the build has all settings for the partner who shows the drama. */
export const feature: Feature = {
  concerns: () =>
    PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat && hasPartnerSettings(),
};

function hasPartnerSettings(): boolean {
  const missing = SETTINGS.filter((name) => !channelSettings[name]);
  if (missing.length && !isReported) {
    isReported = true;
    Logger.info(`The short drama is off, because the settings of this build lack ${missing.join(', ')}.`);
  }
  return missing.length === 0;
}
