import type { SpriteFrame } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { Logger } from '#framework/Logger';

export const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';

/**
 * Loads the pictures for the entrances of one screen with the first visible entrance, and releases them with the
 * screen.
 */
export class EntranceResourceLoader {
  private readonly atlas: RetriedAsset<'spriteAtlas'>;

  constructor(path = ENTRANCE_PICTURES) {
    this.atlas = new RetriedAsset('spriteAtlas', path);
  }

  /** Starts the download if necessary. Also resolves if the pictures don't exist. */
  async whenLoaded(): Promise<void> {
    await this.atlas.load();
  }

  async loadButtonIconSprite(name: string): Promise<SpriteFrame | undefined> {
    const atlas = await this.atlas.load();
    const frame = atlas?.getSpriteFrame(name);
    if (atlas && !frame) Logger.warn(`The atlas of the entrances has no picture "${name}".`);
    return frame;
  }

  /** Releases the pictures, unless another screen still uses them. */
  destroy(): void {
    this.atlas.release();
  }
}
