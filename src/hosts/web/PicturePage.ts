import { DOMAdapter, ExtensionType, TextureSource } from 'pixi.js';

interface GlTexture {
  readonly target: number;
  readonly internalFormat: number;
  readonly format: number;
  readonly type: number;
  width: number;
  height: number;
}

/** An empty part of a shelf. A shelf is a row of the page for pictures of similar height. */
interface Gap {
  x: number;
  width: number;
}

interface Shelf {
  readonly y: number;
  readonly height: number;
  readonly gaps: Gap[];
}

export interface PageArea {
  readonly page: PicturePage;
  readonly shelf: Shelf;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}

const UPLOADER_ID = 'picture-page';
/** Heights of shelves are multiples of this, so that texts of nearly the same height share a shelf. */
const SHELF_STEP = 8;

/** A canvas on which pictures are painted. Normally, only its changed areas are uploaded to the graphics card. */
export class PicturePage {
  readonly source: TextureSource;
  readonly context: CanvasRenderingContext2D;
  private readonly shelves: Shelf[] = [];
  private isUploaded = false;
  private changedAreas: { x: number; y: number; width: number; height: number }[] = [];

  /** `onRestored` is called when the page can be painted again after the browser has emptied it. */
  constructor(
    readonly width: number,
    readonly height: number,
    onRestored: () => void,
  ) {
    const canvas = DOMAdapter.get().createCanvas() as HTMLCanvasElement;
    canvas.width = width;
    canvas.height = height;
    const context = canvas.getContext('2d', { willReadFrequently: true });
    if (!context) throw new Error(`The browser gives no canvas of ${width} x ${height} pixels to draw texts on.`);
    this.context = context;
    // When the browser's process for graphics ends, it empties 2D canvases, too.
    canvas.addEventListener('contextrestored', onRestored);
    this.source = new TextureSource({
      resource: this,
      width,
      height,
      alphaMode: 'premultiply-alpha-on-upload',
      autoGarbageCollect: false,
    });
    this.source.uploadMethodId = UPLOADER_ID;
  }

  /** Returns an empty area of this size, or undefined if the page has no space for it. */
  allocate(width: number, height: number): PageArea | undefined {
    const freeSpace = this.findSpace(width, height);
    if (!freeSpace) return undefined;
    const { shelf, gap } = freeSpace;
    const area = { page: this, shelf, x: gap.x, y: shelf.y, width, height };
    gap.x += width;
    gap.width -= width;
    this.context.clearRect(area.x, area.y, width, shelf.height);
    return area;
  }

  release({ shelf, x, width }: PageArea): void {
    const { gaps } = shelf;
    const index = gaps.findIndex((gap) => gap.x > x);
    gaps.splice(index < 0 ? gaps.length : index, 0, { x, width });
    for (let i = gaps.length - 1; i > 0; i--) {
      const [left, right] = [gaps[i - 1], gaps[i]];
      if (!left || !right || left.x + left.width !== right.x) continue;
      left.width += right.width;
      gaps.splice(i, 1);
    }
    // Removes empty shelves at the end, so that new shelves of other heights can use their space.
    while (this.shelves.at(-1)?.gaps[0]?.width === this.width) this.shelves.pop();
  }

  markPainted({ x, y, width, height }: PageArea): void {
    this.changedAreas.push({ x, y, width, height });
  }

  /** Called before drawing. Lets PixiJS upload the page if it has changed. */
  flush(): void {
    if (this.changedAreas.length) this.source.update();
  }

  upload(texture: GlTexture, gl: WebGLRenderingContext): void {
    const { target, internalFormat, format, type } = texture;
    if (texture.width !== this.width) {
      texture.width = this.width;
      texture.height = this.height;
      if (this.isUploaded) {
        // The graphics card has lost the page, so the whole canvas is uploaded.
        gl.texImage2D(target, 0, internalFormat, format, type, this.context.canvas);
        this.changedAreas = [];
        return;
      }
      gl.texImage2D(target, 0, internalFormat, this.width, this.height, 0, format, type, null);
    }
    this.isUploaded = true;
    if (this.changedAreas.length && !(this.context as Partial<CanvasRenderingContext2D>).getImageData) {
      // Uploads the whole canvas, because single areas cannot be read without `getImageData`.
      gl.texImage2D(target, 0, internalFormat, format, type, this.context.canvas);
      this.changedAreas = [];
    }
    for (const { x, y, width, height } of this.changedAreas) {
      gl.texSubImage2D(target, 0, x, y, format, type, this.context.getImageData(x, y, width, height));
    }
    this.changedAreas = [];
  }

  destroy(): void {
    this.source.destroy();
    this.context.canvas.width = 0;
  }

  private findSpace(width: number, height: number): { shelf: Shelf; gap: Gap } | undefined {
    const neededHeight = Math.ceil(height / SHELF_STEP) * SHELF_STEP;
    for (const shelf of this.shelves) {
      if (shelf.height < neededHeight || shelf.height > neededHeight * 1.5) continue;
      const gap = shelf.gaps.find((each) => each.width >= width);
      if (gap) return { shelf, gap };
    }
    const last = this.shelves.at(-1);
    const y = last ? last.y + last.height : 0;
    if (y + neededHeight > this.height || width > this.width) return undefined;
    const gap = { x: 0, width: this.width };
    const shelf = { y, height: neededHeight, gaps: [gap] };
    this.shelves.push(shelf);
    return { shelf, gap };
  }
}

export const pageUploader = {
  extension: { type: ExtensionType.TextureUploaderWebGL, name: UPLOADER_ID },
  id: UPLOADER_ID,
  upload(source: TextureSource, texture: GlTexture, gl: WebGLRenderingContext): void {
    (source.resource as PicturePage).upload(texture, gl);
  },
};
