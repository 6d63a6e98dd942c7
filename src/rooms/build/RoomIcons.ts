import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { PromiseError } from '#framework/async/PromiseError';
import { Entry } from '#framework/Entry';
import { RoomResourceLoader } from '../RoomResourceLoader';

/** Loads the icons for the furniture of one room. The build window shows them. */
export class RoomIcons {
  private path = '';
  private atlas: Promise<SpriteAtlas> | undefined;

  /** Loads the icons of a room and releases those of the previous one. If this fails, the next call tries again. */
  load(roomId: string): Promise<SpriteAtlas> {
    const path = RoomResourceLoader.roomBuildIconAtlas(roomId);
    if (path !== this.path) this.release();
    this.path = path;
    const manager = Entry.getManager(AssetsManager);
    if (!manager)
      return Promise.reject(new PromiseError(`"${path}" cannot be loaded, because there is no AssetsManager.`));
    this.atlas ??= manager.loadAtlasAsync(path).catch((error: unknown) => {
      if (this.path === path) this.atlas = undefined;
      throw error;
    });
    return this.atlas;
  }

  async frame(roomId: string, name: string): Promise<SpriteFrame> {
    const frame = (await this.load(roomId)).getSpriteFrame(name);
    if (!frame) throw new AssetNotFoundError(`The room ${roomId} has no icon "${name}" for its furniture.`);
    return frame;
  }

  /** Releases the atlas. If it is still loading, it is released afterwards. */
  release(): void {
    const { path } = this;
    this.atlas?.then(
      () => Entry.getManager(AssetsManager)?.releaseAsset(path, 'spriteAtlas'),
      () => undefined,
    );
    this.atlas = undefined;
    this.path = '';
  }
}
