import { AssetNotFoundError } from '#engine/assets/AssetNotFoundError';
import type { SpriteFrame } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { PromiseError } from '../async/PromiseError';

interface SharedPicture {
  readonly frame: Promise<SpriteFrame>;
  holders: number;
}

/**
 * Pictures from HTTP and HTTPS addresses, such as players' avatars. All users of a URL share one picture. It is freed
 * when the last one releases it.
 */
export class RemotePictures {
  private readonly held = new Map<string, SharedPicture>();

  async load(url: string): Promise<SpriteFrame> {
    if (!url.startsWith('http')) {
      throw new AssetNotFoundError(`The URL of a remote picture should start with "http", but is "${url}".`);
    }
    const held = this.held.get(url) ?? { frame: engine.assets.loadPicture(url), holders: 0 };
    this.held.set(url, held);
    held.holders++;
    try {
      return (await held.frame).addRef();
    } catch (error) {
      if (this.held.get(url) === held) this.held.delete(url);
      throw PromiseError.from(error);
    }
  }

  release(url: string): void {
    const held = this.held.get(url);
    if (!held) return;
    if (--held.holders === 0) this.held.delete(url);
    void held.frame.then((frame) => frame.decRef());
  }
}
