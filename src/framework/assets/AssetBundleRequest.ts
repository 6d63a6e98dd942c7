import type { Asset, AssetKind } from '#engine/assets/Asset';
import type { Progress } from '#engine/assets/Bundle';
import { Logger } from '../Logger';
import { messageOf } from '../messageOf';

export enum AssetBundleRequestState {
  Waiting = 0,
  Loading = 1,
  Completed = 2,
}

/** One asset that somebody waits for. */
export class AssetBundleRequest {
  state = AssetBundleRequestState.Waiting;
  /** Its bundle listed the asset and could not give it: the one further try has begun. */
  retried = false;

  constructor(
    readonly assetPath: string,
    readonly assetType: AssetKind,
    readonly successAction?: (asset: Asset) => void,
    readonly failureAction?: (error: Error) => void,
    readonly progressAction?: Progress,
  ) {}

  onAssetLoadSuccess(asset: Asset): void {
    this.state = AssetBundleRequestState.Completed;
    this.answer(() => this.successAction?.(asset));
  }

  onAssetLoadFailure(reason: unknown): void {
    this.state = AssetBundleRequestState.Completed;
    const error = new Error(messageOf(reason), { cause: reason });
    error.name = 'BundleAssetLoadError';
    this.answer(() => this.failureAction?.(error));
  }

  /** What the waiting one does with the answer must not stop the queue. */
  private answer(tell: () => void): void {
    try {
      tell();
    } catch (error) {
      Logger.error(`Whoever asked for "${this.assetPath}" failed to take it.`, error);
    }
  }
}
