import { life } from '../life';
import type { TexturePage } from './assets';

/** A picture file of seldom seen frames, which must not hold up the start: it comes when one of them is to be drawn. */
export class LatePage implements TexturePage {
  private page: TexturePage | undefined;
  private coming: Promise<void> | undefined;
  private readonly waiting = new Set<() => void>();

  constructor(
    readonly width: number,
    readonly height: number,
    private readonly load: () => Promise<TexturePage>,
  ) {}

  get image(): unknown {
    return this.page?.image;
  }

  /** `here` runs once it is there. A file that does not come is asked for again with the next call. */
  fetch(here?: () => void): Promise<void> {
    if (here) this.waiting.add(here);
    this.coming ??= this.arrive();
    return this.coming;
  }

  /** The file itself, if it was ever asked for. */
  async fetched(): Promise<TexturePage | undefined> {
    await this.coming;
    return this.page;
  }

  private async arrive(): Promise<void> {
    try {
      this.page = await this.load();
      for (const here of this.waiting) here();
    } catch (error) {
      this.coming = undefined;
      life.report(error);
    }
    this.waiting.clear();
  }
}
