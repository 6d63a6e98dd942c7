import sharp from 'sharp';
import type { Picture } from '#content/art/pictures';
import type { StoredFrame } from '#engine/assets/formats';
import { type Cache, codeOf, md5 } from './Cache';
import { encodePage, type PageFiles } from './encodePage';
import { pack } from './packer';
import { type Raster, Rasteriser } from './Rasteriser';

/**
 * Width in pixels of the border around each picture. Without it, the edges of scaled pictures would show pixels of
 * their neighbours in the atlas.
 */
const EDGE_WIDTH = 4;
/**
 * Positions of pictures are multiples of this number of pixels, so that pictures don't mix when the page is scaled down
 * to a quarter.
 */
const GRID = 4;

export interface Page {
  readonly file: string;
  /** True if the atlas page contains only rare pictures. Such pages are loaded later. */
  readonly late: boolean;
  readonly content: PageFiles;
  readonly width: number;
  readonly height: number;
}

interface Layout {
  readonly pages: readonly { readonly width: number; readonly height: number; readonly late: boolean }[];
  /** Positions of the pictures, by the keys that `add` returns. */
  readonly frames: { readonly [key: string]: StoredFrame };
}

/** Packs pictures onto atlas pages. Equal pictures are stored only once. */
export class Sheet {
  private readonly pictures = new Map<string, Picture>();
  private readonly rare = new Set<string>();

  constructor(
    private readonly name: string,
    private readonly cache: Cache,
    private readonly rasteriser: Rasteriser,
  ) {}

  /** Adds a picture, and returns its key in the result of `pack`. Rare pictures are packed onto separate pages. */
  add(picture: Picture, rare = false): string {
    const key = md5(JSON.stringify([...Rasteriser.keyOf(picture), picture.slice]));
    const known = this.pictures.has(key);
    if (!known) this.pictures.set(key, picture);
    if (rare && !known) this.rare.add(key);
    if (!rare) this.rare.delete(key);
    return key;
  }

  async pack(): Promise<{ readonly pages: readonly Page[]; readonly frames: ReadonlyMap<string, StoredFrame> }> {
    const keys = [...this.pictures.keys()].sort();
    const code = await codeOf(import.meta.url, 'Sheet.ts', 'Rasteriser.ts', 'packer.ts', 'encodePage.ts');
    const files = await this.cache.files('sheets', [code, this.name, keys, [...this.rare].sort()], () =>
      this.draw(keys),
    );
    const layout = JSON.parse(files['layout.json']?.toString() ?? '') as Layout;
    const pages = layout.pages.map((size, i) => {
      const [webp, avif] = [files[`${i}.webp`], files[`${i}.avif`]];
      if (!webp || !avif) throw new Error(`The cached sheet "${this.name}" is damaged. Delete .cache/content.`);
      return { file: `${this.name}${i ? `-${i}` : ''}.webp`, content: { webp, avif }, ...size };
    });
    return { pages, frames: new Map(Object.entries(layout.frames)) };
  }

  private async draw(keys: readonly string[]) {
    const rasters = await Promise.all(
      keys.map(async (key) => {
        const picture = this.pictures.get(key);
        if (!picture) throw new Error(`The sheet "${this.name}" has lost a picture.`);
        const raster = await this.rasteriser.render(picture);
        const [width = 0, height = 0] = [raster.width, raster.height].map(
          (side) => Math.ceil((side + 2 * EDGE_WIDTH) / GRID) * GRID,
        );
        return { width, height, key, raster, slice: picture.slice };
      }),
    );
    const packed = [false, true].flatMap((late) =>
      pack(rasters.filter(({ key }) => this.rare.has(key) === late)).map((page) => ({ ...page, late })),
    );
    const frames = packed.flatMap(({ placed }, page) =>
      placed.map(
        ({ x, y, what }) => [what.key, frame(page, x + EDGE_WIDTH, y + EDGE_WIDTH, what.raster, what.slice)] as const,
      ),
    );
    const files: { [name: string]: Buffer } = {};
    for (const [page, { width, height, placed }] of packed.entries()) {
      const pictures = placed.map(async ({ x, y, what }) => ({
        input: await extendEdges(what.raster),
        left: x,
        top: y,
      }));
      const { webp, avif } = await encodePage(width, height, await Promise.all(pictures));
      Object.assign(files, { [`${page}.webp`]: webp, [`${page}.avif`]: avif });
    }
    const layout: Layout = {
      pages: packed.map(({ width, height, late }) => ({ width, height, late })),
      frames: Object.fromEntries(frames),
    };
    return { ...files, 'layout.json': Buffer.from(JSON.stringify(layout)) };
  }
}

function frame(page: number, x: number, y: number, raster: Raster, slice: Picture['slice']): StoredFrame {
  const { width, height, left, top, fullWidth, fullHeight } = raster;
  const trimmed = width !== fullWidth || height !== fullHeight;
  return {
    ...(page && { page }),
    rect: [x, y, width, height],
    ...(trimmed && { trim: [left, top, fullWidth, fullHeight] as const }),
    ...(slice && { slice }),
  };
}

/**
 * Adds a border to a picture. On sides where nothing was cut off, the border repeats the outermost pixels. On the other
 * sides it is transparent.
 */
async function extendEdges({ png, left, top, width, height, fullWidth, fullHeight }: Raster): Promise<Buffer> {
  const sides = {
    left: left === 0,
    top: top === 0,
    right: left + width === fullWidth,
    bottom: top + height === fullHeight,
  };
  const amount = (wanted: boolean) =>
    Object.fromEntries(Object.entries(sides).map(([side, meets]) => [side, meets === wanted ? EDGE_WIDTH : 0]));
  const copied = await sharp(png)
    .extend({ ...amount(true), extendWith: 'copy' })
    .png()
    .toBuffer();
  return sharp(copied)
    .extend({ ...amount(false), background: '#00000000' })
    .png({ compressionLevel: 1 })
    .toBuffer();
}
