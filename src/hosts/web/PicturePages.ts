import { Rectangle, Texture } from 'pixi.js';
import { type PageArea, PicturePage } from './PicturePage';

/** A picture on a page; whoever shows it gives it back once. */
export interface PagePicture {
  readonly texture: Texture;
  readonly width: number;
  readonly height: number;
}

interface Entry extends PagePicture {
  readonly key: string;
  readonly place: PageArea;
  /** A page of its own, which ends with the picture. */
  readonly hasOwnPage: boolean;
  users: number;
}

/** One clear pixel around each picture keeps the neighbours out when it is scaled. */
const BORDER = 1;

/**
 * Pictures made while the game runs, above all its texts. They lie together on few pages, so that a screen full of
 * them is drawn at once, and a changed text is a changed corner of a page.
 */
export class PicturePages {
  private pages: PicturePage[] = [];
  private readonly entries = new Map<string, Entry>();
  /** Pictures that nobody shows now, the oldest first; they stay while there is room. */
  private readonly unused = new Set<Entry>();

  /** Pages are half as high as wide: a phone needs as long for the memory of the first one as for all its texts. */
  constructor(
    private readonly width = 2048,
    private readonly height = width / 2,
  ) {}

  /** The first page is large, and its canvas is made with the first stroke. */
  warmUp(): void {
    if (this.pages.length) return;
    const page = new PicturePage(this.width, this.height);
    page.context.clearRect(0, 0, 1, 1);
    this.pages.push(page);
  }

  /** The picture of that key, painted now if it is new. `paint` gets the left top of its place. */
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

  /** For another density: all pictures will be painted anew; those still shown keep their page until given back. */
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
