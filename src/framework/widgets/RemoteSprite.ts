import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { component } from '#engine/metadata';
import { AssetsManager } from '../assets/AssetsManager';
import { retryUntilLoaded } from '../assets/retryUntilLoaded';
import { Entry } from '../Entry';

/**
 * Shows a picture from a URL, and a placeholder until it is loaded. Failed attempts are repeated while the sprite is
 * visible.
 */
@component('RemoteSprite', { single: true })
export class RemoteSprite extends Sprite {
  onLoadComplete: (() => void) | undefined;
  private mUrlPath = '';
  /** URL of the loaded picture, which must be released later. The picture may stay visible after `stopLoadRemote`. */
  private fetchedUrl: string | undefined;
  private isLoading = false;
  private isComplete = false;
  /** True if loading has failed and will be repeated when the sprite becomes visible again. */
  private isMissing = false;

  get urlPath(): string {
    return this.mUrlPath;
  }

  set urlPath(url: string) {
    if (url === this.mUrlPath || this.isNotValidURLPath(url)) return;
    this.mUrlPath = url;
    if (url) void this.startLoadRemote();
    else this.stopLoadRemote();
  }

  set placeHolder(frame: SpriteFrame | undefined) {
    if (this.isComplete) return;
    this.spriteFrame = frame;
    this.releaseFetched();
  }

  /** True if the URL ends with "/" or "/.jpg", so that the file name is missing. */
  isNotValidURLPath(url: string): boolean {
    return url.replace('.jpg', '').endsWith('/');
  }

  override onEnable(): void {
    if (this.isMissing) void this.startLoadRemote();
  }

  async startLoadRemote(): Promise<void> {
    this.stopLoadRemote();
    this.isLoading = true;
    const url = this.mUrlPath;
    const assets = Entry.getManager(AssetsManager);
    const isLatest = () => this.isValid && this.isLoading && this.mUrlPath === url;
    // The first attempt is made even if the sprite is invisible, because windows are filled before they are shown.
    let isFirst = true;
    const load = async () => {
      isFirst = false;
      return assets?.loadRemoteSpriteFrameAsync(url);
    };
    const isWanted = () => isLatest() && (isFirst || this.node.activeInHierarchy);
    const frame = await retryUntilLoaded(`"${url}"`, load, isWanted);
    if (!frame) {
      this.isMissing = isLatest();
      return;
    }
    if (!isLatest()) {
      assets?.releaseRemoteSpriteFrame(url);
      return;
    }
    this.spriteFrame = frame;
    this.releaseFetched();
    this.fetchedUrl = url;
    this.isComplete = true;
    this.onLoadComplete?.();
  }

  /** Ignores a picture that is still being loaded. The visible picture stays until there is another one. */
  stopLoadRemote(): void {
    this.isLoading = false;
    this.isComplete = false;
    this.isMissing = false;
  }

  override onDestroy(): void {
    this.stopLoadRemote();
    if (this.fetchedUrl !== undefined) this.spriteFrame = undefined;
    this.releaseFetched();
  }

  private releaseFetched(): void {
    if (this.fetchedUrl === undefined) return;
    Entry.getManager(AssetsManager)?.releaseRemoteSpriteFrame(this.fetchedUrl);
    this.fetchedUrl = undefined;
  }
}
