import type { AssetSource } from '../Host';
import type { TexturePage } from './assets';
import type { Downloads } from './Downloads';
import { LatePage, type LoadPolicy, loadOnce } from './LatePage';

type Size = Pick<TexturePage, 'width' | 'height'>;

interface HeldPage {
  /** The host's source that has loaded the picture and must free it. */
  readonly source: AssetSource;
  readonly page: Promise<TexturePage>;
  holders: number;
}

/** Picture files by URL. Several assets can share a file. It is freed when the last of them releases it. */
export class TexturePages {
  /**
   * True while the game starts. Assets are then created before their picture files that are marked as "late" are
   * loaded.
   */
  postponesLate = true;
  /** How postponed files are loaded, and whether a failed download is repeated. */
  loadPolicy = loadOnce;
  private readonly held = new Map<string, HeldPage>();

  constructor(
    private readonly source: () => AssetSource,
    private readonly downloads: Downloads,
  ) {}

  has(url: string): boolean {
    return this.held.has(url);
  }

  /**
   * Returns a picture file and counts one reference to it. `lateSize` is only given for files that can be postponed, so
   * that their size is known before they are loaded.
   */
  async acquire(url: string, lateSize?: Size): Promise<TexturePage> {
    const held = this.held.get(url) ?? this.load(url, lateSize);
    this.held.set(url, held);
    held.holders++;
    try {
      return await held.page;
    } catch (error) {
      // Forgets the failed download, so that the next call tries again.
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

  /** Acquires several files. If one of them fails, the others are released. */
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

  /** Called when the game has started. Loads all postponed files. */
  async fetchLate(): Promise<void> {
    this.postponesLate = false;
    const pages = await Promise.all([...this.held.values()].map(({ page }) => page));
    await Promise.all(pages.map((page) => page instanceof LatePage && page.fetch()));
  }

  private load(url: string, lateSize?: Size): HeldPage {
    const source = this.source();
    const load = () => this.downloads.run(url, () => source.picture(url));
    // Reads `loadPolicy` at the time of the download, because it is set after the first pages are created.
    const currentPolicy: LoadPolicy = (...about) => this.loadPolicy(...about);
    const isLate = lateSize && this.postponesLate;
    const page = isLate ? Promise.resolve(new LatePage(lateSize.width, lateSize.height, load, currentPolicy)) : load();
    return { source, page, holders: 0 };
  }
}
