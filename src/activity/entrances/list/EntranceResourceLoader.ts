import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { Logger } from '#framework/Logger';

export const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';

/** Seconds until pictures that did not come are asked for again. */
const RETRY = 5;

/** The pictures of a screen's entrances; they come with the first one that shows, and go with the screen. */
export class EntranceResourceLoader {
  private loading: Promise<SpriteAtlas | undefined> | undefined;
  /** Who the pictures are fetched for. */
  private screen = {};

  constructor(private readonly path = ENTRANCE_PICTURES) {}

  /** They are there. */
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
    this.screen = {};
    void loading?.then((atlas) => {
      if (atlas) Entry.getManager(AssetsManager)?.releaseAsset(this.path, 'spriteAtlas');
    });
  }

  private load(): Promise<SpriteAtlas | undefined> {
    this.loading ??= this.fetch();
    return this.loading;
  }

  /** Entrances wait for their pictures, so those are asked for until they come, or the screen has gone. */
  private async fetch(): Promise<SpriteAtlas | undefined> {
    const { screen } = this;
    while (screen === this.screen) {
      try {
        return await Entry.getManager(AssetsManager)?.loadAtlasAsync(this.path);
      } catch (error) {
        Logger.warn(`The pictures of the entrances, "${this.path}", could not be loaded.`, error);
      }
      await delayPromise(RETRY);
    }
    return undefined;
  }
}
