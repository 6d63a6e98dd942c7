import { lifecycle } from '../lifecycle';
import type { TexturePage } from './assets';

/**
 * Loads a file that is only shown and not needed to continue. `firstAttempt` is resolved after the first attempt,
 * successful or not. An implementation can then try again while `isWanted` returns true.
 */
export type LoadPolicy = (
  description: string,
  load: () => Promise<void>,
  isWanted: () => boolean,
) => { readonly firstAttempt: Promise<void> };

export const loadOnce: LoadPolicy = (_what, load) => ({ firstAttempt: load().catch(lifecycle.report) });

/**
 * A picture file that is not loaded at the start, but when one of its frames is drawn or `fetch` is called. So the game
 * starts faster.
 */
export class LatePage implements TexturePage {
  private page: TexturePage | undefined;
  private firstAttempt: Promise<void> | undefined;
  private readonly loadedCallbacks = new Set<() => void>();
  /** Frees the picture. undefined until `release()` is called. */
  private freePage: ((page: TexturePage) => void) | undefined;

  constructor(
    readonly width: number,
    readonly height: number,
    private readonly load: () => Promise<TexturePage>,
    private readonly loadPolicy = loadOnce,
  ) {}

  get image(): unknown {
    return this.page?.image;
  }

  /**
   * Loads the picture, unless this has already begun. `onLoaded` is not called if the picture is already loaded.
   * The promise is resolved after the first attempt, successful or not.
   */
  fetch(onLoaded?: () => void): Promise<void> {
    if (onLoaded) this.loadedCallbacks.add(onLoaded);
    this.firstAttempt ??= this.loadPolicy(
      'A picture file',
      () => this.loadPage(),
      () => !this.freePage,
    ).firstAttempt;
    return this.firstAttempt;
  }

  /** Frees the picture with `free`, now or as soon as it is loaded. */
  release(free: (page: TexturePage) => void): void {
    this.freePage = free;
    if (this.page) free(this.page);
  }

  private async loadPage(): Promise<void> {
    const page = await this.load();
    if (this.freePage) {
      this.freePage(page);
      return;
    }
    this.page = page;
    for (const callback of this.loadedCallbacks) lifecycle.guard(callback);
    this.loadedCallbacks.clear();
  }
}
