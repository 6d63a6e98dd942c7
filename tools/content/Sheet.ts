import sharp from 'sharp';
import type { Picture } from '#content/art/pictures';
import type { StoredFrame } from '#engine/assets/formats';
import { type Cache, codeOf, md5 } from './Cache';
import { MaxRectsPacker } from './packer';
import { type Raster, Rasteriser } from './Rasteriser';

/** Older phones take no larger pictures. */
const LARGEST = 2048;
/** Pictures that reach their own edge go on beyond it, so that no neighbour and no gap shines through when scaled. */
const BLEED = 2;

export interface Page {
  readonly file: string;
  readonly content: Buffer;
  readonly width: number;
  readonly height: number;
}

interface Layout {
  readonly pages: readonly { readonly width: number; readonly height: number }[];
  /** By the picture's key. */
  readonly frames: { readonly [key: string]: StoredFrame };
}

/** Collects pictures and packs them onto as few pages as they need; equal ones are stored once. */
export class Sheet {
  private readonly pictures = new Map<string, Picture>();

  constructor(
    private readonly name: string,
    private readonly cache: Cache,
    private readonly rasteriser: Rasteriser,
  ) {}

  /** Gives the key under which `pack` tells where the picture lies. */
  add(picture: Picture): string {
    const key = md5(JSON.stringify([...Rasteriser.keyOf(picture), picture.slice]));
    if (!this.pictures.has(key)) this.pictures.set(key, picture);
    return key;
  }

  async pack(): Promise<{ readonly pages: readonly Page[]; readonly frames: ReadonlyMap<string, StoredFrame> }> {
    const keys = [...this.pictures.keys()].sort();
    const code = await codeOf(import.meta.url, 'Sheet.ts', 'Rasteriser.ts');
    const files = await this.cache.files('sheets', [code, this.name, keys], () => this.draw(keys));
    const layout = JSON.parse(files['layout.json']?.toString() ?? '') as Layout;
    const pages = layout.pages.map((size, i) => {
      const content = files[`${i}.webp`];
      if (!content) throw new Error(`The cached sheet "${this.name}" is damaged; delete .cache/content.`);
      return { file: `${this.name}${i ? `-${i}` : ''}.webp`, content, ...size };
    });
    return { pages, frames: new Map(Object.entries(layout.frames)) };
  }

  private async draw(keys: readonly string[]) {
    const packer = new MaxRectsPacker(LARGEST, LARGEST, 0, { smart: true, pot: false, square: false });
    const frames: { [key: string]: StoredFrame } = {};
    for (const key of keys) {
      const picture = this.pictures.get(key);
      if (!picture) continue;
      const raster = await this.rasteriser.render(picture);
      const [width, height] = [raster.width + 2 * BLEED, raster.height + 2 * BLEED];
      if (Math.max(width, height) > LARGEST) {
        throw new Error(`The picture "${picture.name}" of ${this.name} is larger than ${LARGEST} pixels.`);
      }
      packer.add(width, height, { key, raster, slice: picture.slice });
    }
    const files: { [name: string]: Buffer } = {};
    const pages = packer.bins.map(({ width, height }) => ({ width, height }));
    for (const [page, { width, height, rects }] of packer.bins.entries()) {
      const placed = await Promise.all(
        rects.map(async ({ x, y, data }) => {
          const { key, raster, slice } = data as { key: string; raster: Raster; slice: Picture['slice'] };
          frames[key] = frame(page, x + BLEED, y + BLEED, raster, slice);
          return { input: await bled(raster), left: x, top: y };
        }),
      );
      files[`${page}.webp`] = await sharp({ create: { width, height, channels: 4, background: '#00000000' } })
        .composite(placed)
        .webp({ quality: 90, alphaQuality: 95, smartSubsample: true, effort: 5 })
        .toBuffer();
    }
    const layout: Layout = {
      pages,
      frames: Object.fromEntries(Object.entries(frames).sort(([a], [b]) => (a < b ? -1 : 1))),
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

/** The picture with its outermost pixels repeated on the sides where it reaches its own edge. */
async function bled({ png, left, top, width, height, fullWidth, fullHeight }: Raster): Promise<Buffer> {
  const sides = {
    left: left === 0,
    top: top === 0,
    right: left + width === fullWidth,
    bottom: top + height === fullHeight,
  };
  const amount = (wanted: boolean) =>
    Object.fromEntries(Object.entries(sides).map(([side, meets]) => [side, meets === wanted ? BLEED : 0]));
  const copied = await sharp(png)
    .extend({ ...amount(true), extendWith: 'copy' })
    .png()
    .toBuffer();
  return sharp(copied)
    .extend({ ...amount(false), background: '#00000000' })
    .png({ compressionLevel: 1 })
    .toBuffer();
}
