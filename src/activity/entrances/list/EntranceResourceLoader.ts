import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

export const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';

/** The pictures of a screen's entrances; they come with the first one that shows, and go with the screen. */
export class EntranceResourceLoader {
  private loading: Promise<SpriteAtlas | undefined> | undefined;

  constructor(private readonly path = ENTRANCE_PICTURES) {}

  /** They are there, or do not come now. */
  async arrived(): Promise<void> {
    await this.load();
  }

  async loadButtonIconSprite(name: string): Promise<SpriteFrame | undefined> {
    const atlas = await this.load();
    const frame = atlas?.getSpriteFrame(name);
    if (atlas && !frame) Logger.warn(`The entrances have no picture "${name}".`);
    return frame;
  }

  /** Other screens hold the same pictures: only what was taken here is given back. */
  destroy(): void {
    const { loading } = this;
    this.loading = undefined;
    void loading?.then((atlas) => {
      if (atlas) Entry.getManager(AssetsManager)?.releaseAsset(this.path, 'spriteAtlas');
    });
  }

  /** What did not come is asked for again by the next picture. */
  private load(): Promise<SpriteAtlas | undefined> {
    this.loading ??= (async () => {
      try {
        return await Entry.getManager(AssetsManager)?.loadAtlasAsync(this.path);
      } catch (error) {
        Logger.warn(`The pictures of the entrances, "${this.path}", could not be loaded.`, error);
        this.loading = undefined;
        return undefined;
      }
    })();
    return this.loading;
  }
}
