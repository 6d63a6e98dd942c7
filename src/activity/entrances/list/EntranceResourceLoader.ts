import type { SpriteFrame } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { Logger } from '#framework/Logger';

export const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';

/** The pictures of a screen's entrances; they come with the first one that shows, and go with the screen. */
export class EntranceResourceLoader {
  private readonly atlas: RetriedAsset<'spriteAtlas'>;

  constructor(path = ENTRANCE_PICTURES) {
    this.atlas = new RetriedAsset('spriteAtlas', path);
  }

  /** They are there. */
  async whenLoaded(): Promise<void> {
    await this.atlas.load();
  }

  async loadButtonIconSprite(name: string): Promise<SpriteFrame | undefined> {
    const atlas = await this.atlas.load();
    const frame = atlas?.getSpriteFrame(name);
    if (atlas && !frame) Logger.warn(`The entrances have no picture "${name}".`);
    return frame;
  }

  /** Other screens hold the same pictures: only what was taken here is given back. */
  destroy(): void {
    this.atlas.release();
  }
}
