import type { SpriteFrame } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { Logger } from '#framework/host/Logger';

export const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';

/** Loads the pictures for the entrances of one screen, and releases them in `destroy`. */
export class EntranceResourceLoader {
  private readonly atlas: RetriedAsset<'spriteAtlas'>;

  constructor(path = ENTRANCE_PICTURES) {
    this.atlas = new RetriedAsset('spriteAtlas', path);
  }

  /** Resolves when the pictures are loaded. Starts the download if necessary. */
  async whenLoaded(): Promise<void> {
    await this.atlas.load();
  }

  async loadButtonIconSprite(name: string): Promise<SpriteFrame | undefined> {
    const atlas = await this.atlas.load();
    const frame = atlas?.getSpriteFrame(name);
    if (atlas && !frame) Logger.warn(`The atlas of the entrances has no picture "${name}".`);
    return frame;
  }

  /** Releases the pictures. They stay loaded while another screen uses them. */
  destroy(): void {
    this.atlas.release();
  }
}
