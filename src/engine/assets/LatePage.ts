import { lifecycle } from '../lifecycle';
import type { TexturePage } from './assets';

/** Loads what only shows. `firstAttempt` ends with the first try; what did not come then may be asked for as long as it is wanted. */
export type LoadPolicy = (
  what: string,
  load: () => Promise<void>,
  isWanted: () => boolean,
) => { readonly firstAttempt: Promise<void> };

export const loadOnce: LoadPolicy = (_what, load) => ({ firstAttempt: load().catch(lifecycle.report) });

/** A picture file of seldom seen frames, which must not hold up the start: it comes when one of them is to be drawn. */
export class LatePage implements TexturePage {
  private page: TexturePage | undefined;
  private firstAttempt: Promise<void> | undefined;
  private readonly loadedCallbacks = new Set<() => void>();
  /** Takes the file back, once nobody needs it any more. */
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

  /** `here` runs once it is there; the answer is that of the first try. */
  fetch(onLoaded?: () => void): Promise<void> {
    if (onLoaded) this.loadedCallbacks.add(onLoaded);
    this.firstAttempt ??= this.loadPolicy(
      'A picture file',
      () => this.loadPage(),
      () => !this.freePage,
    ).firstAttempt;
    return this.firstAttempt;
  }

  /** Also what is still on its way goes to `free`. */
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
