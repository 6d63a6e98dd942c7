import type { Feature } from '#common/Feature';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { channelSettings } from '#platform/channelSettings';
import { PlatformManager } from '#platform/PlatformManager';

/** Needed only in WeChat, and only if the build has the id of the partner's mini game. */
export const feature: Feature = {
  concerns: () =>
    PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.MiniWechat && channelSettings.dramaAppId !== '',
};
