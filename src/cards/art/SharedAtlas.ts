import type { SpriteAtlas } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/**
 * An atlas that several objects can use at the same time, such as sprites. It stays in memory until all of them have
 * called `release`. If `load` was called without a holder, it also stays until `dismiss` is called.
 */
export class SharedAtlas {
  private readonly file: RetriedAsset<'spriteAtlas'>;
  private readonly holders = new Set<object>();
  private isKept = false;

  constructor(readonly path: string) {
    this.file = new RetriedAsset('spriteAtlas', path);
  }

  /** Loads the atlas for `holder`, which must call `release` later. Without a holder, `dismiss` releases it. */
  load(holder?: object): Promise<SpriteAtlas | undefined> {
    if (holder) this.holders.add(holder);
    else this.isKept = true;
    return this.file.load();
  }

  /** Resolves when the atlas is loaded or the first attempt has failed. */
  firstAttempt(): Promise<void> {
    return this.file.firstAttempt();
  }

  release(holder: object): void {
    if (this.holders.delete(holder)) this.unloadIfUnused();
  }

  dismiss(): void {
    this.isKept = false;
    this.unloadIfUnused();
  }

  private unloadIfUnused(): void {
    if (!this.isKept && !this.holders.size) this.file.release();
  }
}
