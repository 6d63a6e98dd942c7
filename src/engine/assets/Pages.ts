import type { AssetSource } from '../Host';
import type { TexturePage } from './assets';
import type { Downloads } from './Downloads';

interface Held {
  /** Takes the picture back, whatever host runs by then. */
  readonly source: AssetSource;
  readonly page: Promise<TexturePage>;
  holders: number;
}

/** Picture files by address: loaded once for all atlases, letters and skeletons that lie on them, freed with the last. */
export class Pages {
  private readonly held = new Map<string, Held>();

  constructor(
    private readonly source: () => AssetSource,
    private readonly downloads: Downloads,
  ) {}

  has(url: string): boolean {
    return this.held.has(url);
  }

  async take(url: string): Promise<TexturePage> {
    const held = this.held.get(url) ?? this.load(url);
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

  giveBack(url: string): void {
    const held = this.held.get(url);
    if (!held || --held.holders > 0) return;
    this.held.delete(url);
    held.page.then(
      (page) => held.source.freePicture(page),
      () => undefined,
    );
  }

  /** Takes several; when one fails, the others are given back. */
  async takeAll(urls: readonly string[]): Promise<readonly TexturePage[]> {
    const results = await Promise.allSettled(urls.map((url) => this.take(url)));
    const failed = results.find((result) => result.status === 'rejected');
    if (!failed) return results.flatMap((result) => (result.status === 'fulfilled' ? [result.value] : []));
    results.forEach((result, index) => {
      const url = urls[index];
      if (result.status === 'fulfilled' && url !== undefined) this.giveBack(url);
    });
    throw failed.reason;
  }

  private load(url: string): Held {
    const source = this.source();
    return { source, page: this.downloads.run(url, () => source.picture(url)), holders: 0 };
  }
}
