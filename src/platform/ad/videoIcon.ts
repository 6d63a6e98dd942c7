import type { Sprite } from '#engine/components/Sprite';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { PLATFORM_TYPE } from '../AppEnum';
import { PlatformManager } from '../PlatformManager';

/** Path of the atlas with the icons for videos. */
const ATLAS = 'gameassets/common-5/common';

/** Shows the icon for videos. Douyin has its own. */
export async function showVideoIcon(sprite: Sprite | undefined): Promise<void> {
  const isDouyin = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.BYTEDANCE;
  try {
    const atlas = await Entry.getManager(AssetsManager)?.loadAtlasAsync(ATLAS);
    const frame = atlas?.getSpriteFrame(isDouyin ? 'icon_video_tt' : 'icon_video');
    if (sprite?.isValid && frame) sprite.spriteFrame = frame;
  } catch (error) {
    Logger.warn('The icon for videos could not be loaded.', error);
  }
}
