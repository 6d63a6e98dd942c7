import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { component } from '#engine/metadata';
import { AssetsManager } from '../assets/AssetsManager';
import { Entry } from '../Entry';
import { retryUntilLoaded } from '../retryUntilLoaded';

/** A picture from a URL; until it has come, a placeholder shows. What fails is asked for again while it can be seen. */
@component('RemoteSprite', { single: true })
export class RemoteSprite extends Sprite {
  onLoadComplete: (() => void) | undefined;
  private mUrlPath = '';
  /** Whose picture is kept; it may still show after a stop. */
  private fetchedUrl: string | undefined;
  private isLoading = false;
  private isComplete = false;
  /** It failed, and nobody asks for it until it can be seen again. */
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

  /** Made from an empty file name. */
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
    // Windows are filled before they show.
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

  /** What is on the way is ignored when it comes; what shows stays until something else does. */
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
