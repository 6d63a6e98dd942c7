import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type { SpriteAtlas, SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { PromiseError } from '#framework/PromiseError';
import { RoomResourceLoader } from '../RoomResourceLoader';

/** The small pictures of one room's furniture, kept while the build dialog shows that room. */
export class RoomIcons {
  private path = '';
  private atlas: Promise<SpriteAtlas> | undefined;

  /** One atlas at a time; a failed load is forgotten, so that it can be tried again. */
  load(roomId: string): Promise<SpriteAtlas> {
    const path = RoomResourceLoader.roomBuildIconAtlas(roomId);
    if (path !== this.path) this.release();
    this.path = path;
    const manager = Entry.getManager(AssetsManager);
    if (!manager) return Promise.reject(new PromiseError(`There is no asset manager to load "${path}" with.`));
    this.atlas ??= manager.loadAtlasAsync(path).catch((error: unknown) => {
      if (this.path === path) this.atlas = undefined;
      throw error;
    });
    return this.atlas;
  }

  async frame(roomId: string, name: string): Promise<SpriteFrame> {
    const frame = (await this.load(roomId)).getSpriteFrame(name);
    if (!frame) throw new AssetNotFoundError(`The room ${roomId} has no picture "${name}" for its furniture.`);
    return frame;
  }

  /** Gives back its own load only; also one that is still on its way. */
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
