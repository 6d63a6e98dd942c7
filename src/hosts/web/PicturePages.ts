import { Rectangle, Texture } from 'pixi.js';
import { type PageArea, PicturePage } from './PicturePage';

/** A painted picture. Call `release` once for each `acquire`. */
export interface PagePicture {
  readonly texture: Texture;
  readonly width: number;
  readonly height: number;
}

interface Entry extends PagePicture {
  readonly key: string;
  readonly place: PageArea;
  /** True if the picture has a page of its own, which is destroyed together with the picture. */
  readonly hasOwnPage: boolean;
  users: number;
}

/** Transparent pixels around each picture. Without them, neighbours would show at its edges when it is scaled. */
const BORDER = 1;

/**
 * Holds the texts that are painted while the game runs. Most of them share a few large pages, so that many can be drawn
 * in one call.
 */
export class PicturePages {
  /** Called when a page can be painted again after the browser has emptied it. */
  onRestored: (() => void) | undefined;
  private pages: PicturePage[] = [];
  private readonly entries = new Map<string, Entry>();
  /** Unused pictures, in the order of their release. They are removed when their space is needed. */
  private readonly unused = new Set<Entry>();

  /** `width` and `height` are the size of a shared page in pixels. */
  constructor(
    private readonly width = 2048,
    private readonly height = width / 2,
  ) {}

  /** Creates the first page early. Browsers allocate the memory of a canvas only when something is drawn on it. */
  warmUp(): void {
    if (this.pages.length) return;
    this.addPage(this.width, this.height).context.clearRect(0, 0, 1, 1);
  }

  /**
   * Returns the picture with this key, and paints it if it is new. `paint` gets the top left corner of the area for the
   * picture.
   */
  acquire(
    key: string,
    width: number,
    height: number,
    paint: (context: CanvasRenderingContext2D, x: number, y: number) => void,
  ): PagePicture {
    const entry = this.entries.get(key) ?? this.createEntry(key, Math.ceil(width), Math.ceil(height), paint);
    entry.users++;
    this.unused.delete(entry);
    return entry;
  }

  release(picture: PagePicture): void {
    const entry = picture as Entry;
    entry.users--;
    if (entry.users > 0) return;
    if (entry.hasOwnPage) this.remove(entry);
    else this.unused.add(entry);
  }

  flush(): void {
    for (const page of this.pages) page.flush();
  }

  /** Forgets all pictures, so that `acquire` paints them again. Pictures in use stay valid until they are released. */
  clear(): void {
    for (const entry of [...this.unused]) this.remove(entry);
    this.entries.clear();
  }

  destroy(): void {
    for (const page of this.pages) page.destroy();
    this.pages = [];
    this.entries.clear();
    this.unused.clear();
  }

  private createEntry(
    key: string,
    width: number,
    height: number,
    paint: (context: CanvasRenderingContext2D, x: number, y: number) => void,
  ): Entry {
    const place = this.place(width + BORDER * 2, height + BORDER * 2);
    const { page } = place;
    const [x, y] = [place.x + BORDER, place.y + BORDER];
    page.context.save();
    page.context.beginPath();
    page.context.rect(x, y, width, height);
    page.context.clip();
    paint(page.context, x, y);
    page.context.restore();
    page.markPainted(place);
    const texture = new Texture({ source: page.source, frame: new Rectangle(x, y, width, height) });
    const entry = { key, texture, width, height, place, hasOwnPage: page.width !== this.width, users: 0 };
    this.entries.set(key, entry);
    return entry;
  }

  private place(width: number, height: number): PageArea {
    if (width > this.width / 2 || height > this.height)
      return this.allocateOnNewPage(width, Math.ceil(height / 8) * 8, width, height);
    for (const page of this.pages) {
      const place = page.width === this.width && page.allocate(width, height);
      if (place) return place;
    }
    for (const entry of this.unused) {
      this.remove(entry);
      const place = entry.place.page.allocate(width, height);
      if (place) return place;
    }
    return this.allocateOnNewPage(this.width, this.height, width, height);
  }

  private allocateOnNewPage(pageWidth: number, pageHeight: number, width: number, height: number): PageArea {
    const place = this.addPage(pageWidth, pageHeight).allocate(width, height);
    if (!place) throw new Error(`A picture of ${width} x ${height} pixels finds no room on its own page.`);
    return place;
  }

  private addPage(width: number, height: number): PicturePage {
    const page = new PicturePage(width, height, () => this.onRestored?.());
    this.pages.push(page);
    return page;
  }

  private remove(entry: Entry): void {
    this.unused.delete(entry);
    if (this.entries.get(entry.key) === entry) this.entries.delete(entry.key);
    entry.texture.destroy(false);
    const { page } = entry.place;
    if (!entry.hasOwnPage) {
      page.release(entry.place);
      return;
    }
    this.pages.splice(this.pages.indexOf(page), 1);
    page.destroy();
  }
}
