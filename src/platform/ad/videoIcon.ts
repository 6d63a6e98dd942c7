import type { Sprite } from '#engine/components/Sprite';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';
import { PLATFORM_TYPE } from '../AppEnum';
import { PlatformManager } from '../PlatformManager';

/** Never leaves the memory, so nobody gives it back. */
const COMMON = 'gameassets/common-5/common';

/** Shows the sign for videos that players of this runtime know. */
export async function showVideoIcon(sprite: Sprite | undefined): Promise<void> {
  const isDouyin = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.BYTEDANCE;
  try {
    const atlas = await Entry.getManager(AssetsManager)?.loadAtlasAsync(COMMON);
    const frame = atlas?.getSpriteFrame(isDouyin ? 'icon_video_tt' : 'icon_video');
    if (sprite?.isValid && frame) sprite.spriteFrame = frame;
  } catch (error) {
    Logger.warn('The sign for videos could not be loaded.', error);
  }
}
