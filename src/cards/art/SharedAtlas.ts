import type { SpriteAtlas } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/Logger';

/**
 * An atlas that many sprites show. It is loaded once, and given back when the last of them has let go and nobody keeps it.
 */
export class SharedAtlas {
  private loading: Promise<SpriteAtlas | undefined> | undefined;
  private readonly holders = new Set<object>();
  private isKept = false;

  constructor(readonly path: string) {}

  /** Without a holder it stays until `dismiss`. */
  load(holder?: object): Promise<SpriteAtlas | undefined> {
    if (holder) this.holders.add(holder);
    else this.isKept = true;
    const loading = this.loading ?? this.start();
    this.loading = loading;
    return loading;
  }

  letGo(holder: object): void {
    if (this.holders.delete(holder)) this.giveBack();
  }

  dismiss(): void {
    this.isKept = false;
    this.giveBack();
  }

  private async start(): Promise<SpriteAtlas | undefined> {
    try {
      return await Entry.getManager(AssetsManager)?.loadAtlasAsync(this.path);
    } catch (error) {
      Logger.error(`The pictures "${this.path}" did not come.`, error);
      // Whoever asks next tries again.
      this.loading = undefined;
      return undefined;
    }
  }

  private giveBack(): void {
    const { loading } = this;
    if (this.isKept || this.holders.size || !loading) return;
    this.loading = undefined;
    void loading.then((atlas) => {
      if (atlas) Entry.getManager(AssetsManager)?.releaseAsset(this.path, 'spriteAtlas');
    });
  }
}
