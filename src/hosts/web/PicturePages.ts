import { Rectangle, Texture } from 'pixi.js';
import { type PageArea, PicturePage } from './PicturePage';

/** A picture on a shared page. Call `release` once for each `acquire`. */
export interface PagePicture {
  readonly texture: Texture;
  readonly width: number;
  readonly height: number;
}

interface Entry extends PagePicture {
  readonly key: string;
  readonly place: PageArea;
  /** True if the picture is too large for a shared page. Its page is destroyed together with the picture. */
  readonly hasOwnPage: boolean;
  users: number;
}

/** Transparent pixels around each picture. Without them, neighbours would show at its edges when it is scaled. */
const BORDER = 1;

/**
 * Holds the pictures that are painted while the game runs, mostly texts. They share a few large pages, so that many can
 * be drawn in one call, and a changed text changes only a small area.
 */
export class PicturePages {
  private pages: PicturePage[] = [];
  private readonly entries = new Map<string, Entry>();
  /** Pictures that are not used at present, oldest first. They are removed when their space is needed. */
  private readonly unused = new Set<Entry>();

  /** Half as high as wide by default, because phones need long to allocate the memory of a large page. */
  constructor(
    private readonly width = 2048,
    private readonly height = width / 2,
  ) {}

  /** Creates the first page early. Browsers allocate the memory of a canvas only when something is drawn on it. */
  warmUp(): void {
    if (this.pages.length) return;
    const page = new PicturePage(this.width, this.height);
    page.context.clearRect(0, 0, 1, 1);
    this.pages.push(page);
  }

  /** Returns the picture with this key, and paints it if it is new. `paint` gets the top left corner of its area. */
  acquire(
    key: string,
    width: number,
    height: number,
    paint: (context: CanvasRenderingContext2D, x: number, y: number) => void,
  ): PagePicture {
    const entry = this.entries.get(key) ?? this.make(key, Math.ceil(width), Math.ceil(height), paint);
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

  /**
   * Forgets all pictures, so that they are painted again at the new pixel density. Pictures in use keep their area
   * until they are released.
   */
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

  private make(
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
      return this.newPage(width, Math.ceil(height / 8) * 8, width, height);
    for (const page of this.pages) {
      const place = page.width === this.width && page.allocate(width, height);
      if (place) return place;
    }
    for (const entry of this.unused) {
      this.remove(entry);
      const place = entry.place.page.allocate(width, height);
      if (place) return place;
    }
    return this.newPage(this.width, this.height, width, height);
  }

  private newPage(pageWidth: number, pageHeight: number, width: number, height: number): PageArea {
    const page = new PicturePage(pageWidth, pageHeight);
    this.pages.push(page);
    const place = page.allocate(width, height);
    if (!place) throw new Error(`A picture of ${width} x ${height} pixels finds no room on its own page.`);
    return place;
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
