import type { AssetSource } from '../Host';
import type { TexturePage } from './assets';
import type { Downloads } from './Downloads';
import { LatePage, type LoadPolicy, loadOnce } from './LatePage';

type Size = Pick<TexturePage, 'width' | 'height'>;

interface HeldPage {
  /** Takes the picture back, whatever host runs by then. */
  readonly source: AssetSource;
  readonly page: Promise<TexturePage>;
  holders: number;
}

/** Picture files by address: loaded once for all atlases, letters and skeletons that lie on them, freed with the last. */
export class TexturePages {
  /** While the game starts, files of seldom seen frames wait until one of them is drawn. Later whatever opens waits for them. */
  postponesLate = true;
  /** How late files are loaded. */
  loadPolicy = loadOnce;
  private readonly held = new Map<string, HeldPage>();

  constructor(
    private readonly source: () => AssetSource,
    private readonly downloads: Downloads,
  ) {}

  has(url: string): boolean {
    return this.held.has(url);
  }

  /** With a size it is a late file. */
  async acquire(url: string, lateSize?: Size): Promise<TexturePage> {
    const held = this.held.get(url) ?? this.load(url, lateSize);
    this.held.set(url, held);
    held.holders++;
    try {
      return await held.page;
    } catch (error) {
      // The next who asks tries again.
      if (this.held.get(url) === held) this.held.delete(url);
      throw error;
    }
  }

  release(url: string): void {
    const held = this.held.get(url);
    if (!held || --held.holders > 0) return;
    this.held.delete(url);
    const free = (page: TexturePage) => held.source.freePicture(page);
    held.page.then(
      (page) => (page instanceof LatePage ? page.release(free) : free(page)),
      () => undefined,
    );
  }

  /** Takes several; when one fails, the others are given back. */
  async acquireAll(urls: readonly string[], lateSizes?: ReadonlyMap<string, Size>): Promise<readonly TexturePage[]> {
    const results = await Promise.allSettled(urls.map((url) => this.acquire(url, lateSizes?.get(url))));
    const failed = results.find((result) => result.status === 'rejected');
    if (!failed) return results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
    results.forEach((result, index) => {
      const url = urls[index];
      if (result.status === 'fulfilled' && url !== undefined) this.release(url);
    });
    throw failed.reason;
  }

  /** The start is over: what had to wait comes now, and from now on nothing waits. */
  async fetchLate(): Promise<void> {
    this.postponesLate = false;
    const pages = await Promise.all([...this.held.values()].map(({ page }) => page));
    await Promise.all(pages.map((page) => page instanceof LatePage && page.fetch()));
  }

  private load(url: string, lateSize?: Size): HeldPage {
    const source = this.source();
    const load = () => this.downloads.run(url, () => source.picture(url));
    // The first ones are known before anybody says how.
    const ask: LoadPolicy = (...about) => this.loadPolicy(...about);
    const isLate = lateSize && this.postponesLate;
    const page = isLate ? Promise.resolve(new LatePage(lateSize.width, lateSize.height, load, ask)) : load();
    return { source, page, holders: 0 };
  }
}
