import type { AssetOfKind } from '#engine/assets/assets';
import { Entry } from '../Entry';
import { type RetriedLoad, startRetriedLoad } from '../retryUntilLoaded';
import { AssetsManager } from './AssetsManager';

type Kind = 'spriteAtlas' | 'spine' | 'prefab';

const loads: { readonly [K in Kind]: (assets: AssetsManager, path: string) => Promise<AssetOfKind[K]> } = {
  spriteAtlas: (assets, path) => assets.loadAtlasAsync(path),
  spine: (assets, path) => assets.loadSpineAsync(path),
  prefab: (assets, path) => assets.loadPrefabAsync(path),
};

/** A file that only shows: it is asked for until it comes, for as long as somebody holds it, and given back once. */
export class RetriedAsset<K extends Kind> {
  private asked: RetriedLoad<AssetOfKind[K] | undefined> | undefined;
  /** Grows when it is given back: what was asked for before is not wanted any more. */
  private turn = 0;

  constructor(
    private readonly kind: K,
    readonly path: string,
  ) {}

  /** The same for all who ask; nothing when it was given back meanwhile. */
  async load(): Promise<AssetOfKind[K] | undefined> {
    const { turn } = this;
    const asset = await this.ask().result;
    return turn === this.turn ? asset : undefined;
  }

  /** For flows that wait: ends when it is there, or has failed once. */
  firstAttempt(): Promise<void> {
    return this.ask().firstAttempt;
  }

  /** Also what is still on its way. */
  release(): void {
    const { asked, kind, path } = this;
    this.asked = undefined;
    this.turn++;
    void asked?.result.then((asset) => asset && Entry.getManager(AssetsManager)?.releaseAsset(path, kind));
  }

  private ask(): RetriedLoad<AssetOfKind[K] | undefined> {
    const { turn, kind, path } = this;
    const load = async () => {
      const assets = Entry.getManager(AssetsManager);
      return assets && loads[kind](assets, path);
    };
    this.asked ??= startRetriedLoad(`"${path}"`, load, () => turn === this.turn);
    return this.asked;
  }
}
