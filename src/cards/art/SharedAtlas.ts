import type { SpriteAtlas } from '#engine/assets/assets';
import { RetriedAsset } from '#framework/assets/RetriedAsset';

/**
 * An atlas that many sprites show. It is loaded once, and given back when the last of them has let go and nobody keeps it.
 */
export class SharedAtlas {
  private readonly file: RetriedAsset<'spriteAtlas'>;
  private readonly holders = new Set<object>();
  private isKept = false;

  constructor(readonly path: string) {
    this.file = new RetriedAsset('spriteAtlas', path);
  }

  /** Without a holder it stays until `dismiss`. */
  load(holder?: object): Promise<SpriteAtlas | undefined> {
    if (holder) this.holders.add(holder);
    else this.isKept = true;
    return this.file.load();
  }

  /** For flows that wait: ends when it is there, or has failed once. */
  tried(): Promise<void> {
    return this.file.firstAttempt();
  }

  letGo(holder: object): void {
    if (this.holders.delete(holder)) this.giveBack();
  }

  dismiss(): void {
    this.isKept = false;
    this.giveBack();
  }

  private giveBack(): void {
    if (!this.isKept && !this.holders.size) this.file.release();
  }
}
