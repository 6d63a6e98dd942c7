import type { Asset, AssetKind } from '#engine/assets/Asset';
import type { Progress } from '#engine/assets/Bundle';
import { Logger } from '../host/Logger';
import { messageOf } from '../utils/messageOf';

export enum AssetBundleRequestState {
  Waiting = 0,
  Loading = 1,
  Completed = 2,
}

/** A request to load one asset. */
export class AssetBundleRequest {
  state = AssetBundleRequestState.Waiting;
  /** True if the request was repeated. It is repeated at most once. */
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
    this.callSafely(() => this.successAction?.(asset));
  }

  onAssetLoadFailure(reason: unknown): void {
    this.state = AssetBundleRequestState.Completed;
    const error = new Error(messageOf(reason), { cause: reason });
    error.name = 'BundleAssetLoadError';
    this.callSafely(() => this.failureAction?.(error));
  }

  /** Runs a callback. If it throws, the error is logged, so that the next requests can be loaded. */
  private callSafely(callback: () => void): void {
    try {
      callback();
    } catch (error) {
      Logger.error(`A callback for "${this.assetPath}" failed.`, error);
    }
  }
}
