import type { Feature } from '#common/Feature';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';

/** The drama is shown in another app at WeChat; a build that names none does without. */
export const feature: Feature = {
  concerns: () =>
    PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat && channelSettings.dramaAppId !== '',
};
