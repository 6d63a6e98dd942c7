import type { SpriteFrame } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';
import { Logger } from '#framework/host/Logger';

const ENTRANCE_PICTURES = 'remote/-activity/entrybuttons-j/icon/button_icon';
/** Atlas with the flat pictures of the animated entrances. */
const FLAT_PICTURES = 'remote/-activity/entrybuttons-j/icon/flat_icon';

/** Loads the pictures for the entrances of one screen, and releases them in `destroy`. */
export class EntranceResourceLoader {
  private readonly atlas: RetriedAsset<'spriteAtlas'>;
  /** Loaded when a picture is missing in `atlas`. So platforms that show skeletons never load it. */
  private readonly flatPictures = new RetriedAsset('spriteAtlas', FLAT_PICTURES);

  constructor(path = ENTRANCE_PICTURES) {
    this.atlas = new RetriedAsset('spriteAtlas', path);
  }

  /** Resolves when the pictures are loaded. Starts the download if necessary. */
  async whenLoaded(): Promise<void> {
    await this.atlas.load();
  }

  async loadButtonIconSprite(name: string): Promise<SpriteFrame | undefined> {
    for (const asset of [this.atlas, this.flatPictures]) {
      const atlas = await asset.load();
      if (!atlas) return undefined;
      const frame = atlas.getSpriteFrame(name);
      if (frame) return frame;
    }
    Logger.warn(`The atlases of the entrances have no picture "${name}".`);
    return undefined;
  }

  /** Releases the pictures. They stay loaded while another screen uses them. */
  destroy(): void {
    this.atlas.release();
    this.flatPictures.release();
  }
}
