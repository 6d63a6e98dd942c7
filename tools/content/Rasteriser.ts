import { existsSync, readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { dirname, join } from 'node:path';
import opentype, { type Font, type Path } from 'opentype.js';
import sharp, { type Sharp } from 'sharp';
import { definitions, type Item, type Picture } from '#content/art/pictures';
import { type Cache, codeOf, md5 } from './Cache';
import { ConcurrencyLimit } from './ConcurrencyLimit';
import { withPlace } from './withPlace';

const require = createRequire(import.meta.url);
const emojiFolder = join(dirname(require.resolve('@lobehub/fluent-emoji-3d/package.json')), 'assets');
const titleFont = '@fontsource/noto-sans-sc/files/noto-sans-sc-chinese-simplified-900-normal.woff';

/** Width of the original emoji pictures in pixels. Larger output would be blurred. */
const EMOJI_SIZE = 256;
const MIN_VISIBLE_ALPHA = 4;
const CELL = 96;
const SHADOW = { r: 0x4a, g: 0x2a, b: 0x3c, alpha: 0.6, down: 3.5, blur: 1.4 };

/** A picture in pixels. Its empty edges are cut off, except if the picture must stay whole. */
export interface Raster {
  readonly png: Buffer;
  readonly width: number;
  readonly height: number;
  /** Number of pixels that were cut off at the left edge. */
  readonly left: number;
  readonly top: number;
  readonly fullWidth: number;
  readonly fullHeight: number;
}

interface Pixels {
  readonly data: Buffer;
  readonly info: { readonly width: number; readonly height: number; readonly channels: 1 | 2 | 3 | 4 };
}

/** Hash of the SVG filters and gradients that drawings can use. */
const filters = md5(definitions);

const round = (value: number) => Math.max(1, Math.round(value));

/** Converts `Picture` objects to pixels. Equal pictures are converted only once. */
export class Rasteriser {
  private readonly made = new Map<string, Promise<Raster>>();
  private readonly code = codeOf(import.meta.url, 'Rasteriser.ts', '../../content/art/pictures.ts').then(
    (code) => `${code} ${sharp.versions.sharp} ${require('@lobehub/fluent-emoji-3d/package.json').version}`,
  );
  private readonly gate = new ConcurrencyLimit(2 * availableParallelism());
  private font: Font | undefined;

  constructor(private readonly cache: Cache) {}

  /** Returns the values of a picture that influence its pixels. */
  static keyOf({ box, scale, whole, slice, art }: Picture): readonly unknown[] {
    return [box, scale, whole || slice ? 1 : 0, art, ...('svg' in art ? [filters] : [])];
  }

  render(picture: Picture): Promise<Raster> {
    const key = JSON.stringify(Rasteriser.keyOf(picture));
    let raster = this.made.get(key);
    if (!raster) {
      raster = withPlace(`picture "${picture.name}"`, () => this.cached(picture));
      this.made.set(key, raster);
    }
    return raster;
  }

  private async cached(picture: Picture): Promise<Raster> {
    const files = await this.cache.files('pictures', [await this.code, ...Rasteriser.keyOf(picture)], async () => {
      const { png, ...place } = await this.gate.run(() => this.draw(picture));
      return { 'picture.png': png, 'place.json': Buffer.from(JSON.stringify(place)) };
    });
    const { 'picture.png': png, 'place.json': place } = files;
    if (!png || !place) throw new Error(`The cached picture "${picture.name}" is damaged. Delete .cache/content.`);
    return { png, ...(JSON.parse(place.toString()) as Omit<Raster, 'png'>) };
  }

  private async draw(picture: Picture): Promise<Raster> {
    const { data, info } = await this.pixels(picture);
    const { width: fullWidth, height: fullHeight } = info;
    const whole = picture.whole || picture.slice;
    const area = whole ? { left: 0, top: 0, width: fullWidth, height: fullHeight } : visibleArea({ data, info });
    if (!area) throw new Error('The picture is empty.');
    const png = await sharp(data, { raw: info }).extract(area).png({ compressionLevel: 3 }).toBuffer();
    return { png, ...area, fullWidth, fullHeight };
  }

  private async pixels(picture: Picture): Promise<Pixels> {
    const { art, box, scale } = picture;
    const raw = (image: Sharp) => image.ensureAlpha().raw().toBuffer({ resolveWithObject: true });
    if ('item' in art) return raw(await this.item(art.item));
    if ('emoji' in art) return raw(sharp(emojiFile(art.emoji)).resize(Math.min(EMOJI_SIZE, round(box[2] * scale))));
    return raw(sharp(await this.svg(picture), { unlimited: true }));
  }

  private async svg({ art, box, scale }: Picture): Promise<Buffer> {
    let body = 'word' in art ? this.glyphs(art.word) : 'svg' in art ? art.svg : '';
    const codes = new Set([...body.matchAll(/data-picture="([^"]+)"/g)].map(([, code = '']) => code));
    for (const code of codes) {
      const png = await sharp(emojiFile(code)).png().toBuffer();
      body = body.replaceAll(`data-picture="${code}"`, `href="data:image/png;base64,${png.toString('base64')}"`);
    }
    body = body.replaceAll(/data-text="([^"]+)" data-size="([^"]+)"/g, (_, text: string, size: string) => {
      return `d="${this.line(text, Number(size), 0)}"`;
    });
    const [left, top, width, height] = box;
    const size = `width="${width * scale}" height="${height * scale}" viewBox="${left} ${top} ${width} ${height}"`;
    return Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" ${size}>${definitions}${body}</svg>`);
  }

  /** Draws an item and its shadow, in the size of a board cell. */
  private async item({ emoji, fit, at, three, glint }: Item): Promise<Sharp> {
    const scale = 2;
    const size = CELL * scale;
    const square = fit * scale;
    const whole = await sharp(emojiFile(emoji)).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
    const area = visibleArea(whole);
    if (!area) throw new Error(`The emoji picture ${emoji} is empty.`);
    const part = three ? 0.52 : 1;
    const { data: input, info } = await sharp(whole.data, { raw: whole.info })
      .extract(area)
      .resize(round(square * part), round(square * part), { fit: 'inside' })
      .png()
      .toBuffer({ resolveWithObject: true });
    const away = three ? square * 0.24 : 0;
    const spots = three
      ? [
          [0, -away],
          [-away, away],
          [away, away],
        ]
      : [[0, 0]];
    const pictures = spots.map(([x = 0, y = 0]) => ({
      input,
      left: Math.round(at[0] * scale + x - info.width / 2),
      top: Math.round(at[1] * scale + y - info.height / 2),
    }));
    const empty = { width: size, height: size, channels: 4 as const, background: { r: 0, g: 0, b: 0, alpha: 0 } };
    const layer = await sharp({ create: empty }).composite(pictures).png().toBuffer();
    const { r, g, b, alpha, down, blur } = SHADOW;
    const outline = await sharp({ create: { ...empty, background: { r, g, b, alpha: 1 } } })
      .composite([{ input: layer, blend: 'dest-in' }])
      .png()
      .toBuffer();
    const shadow = await sharp(outline)
      .blur(blur * scale)
      .linear([1, 1, 1, alpha], [0, 0, 0, 0])
      .png()
      .toBuffer();
    const star = glint ? [{ input: await this.glint(), left: 64 * scale, top: 3 * scale }] : [];
    const drawn = await sharp({ create: empty })
      .composite([{ input: shadow, left: 0, top: Math.round(down * scale) }, { input: layer }, ...star])
      .png()
      .toBuffer();
    return sharp(drawn);
  }

  private async glint(): Promise<Buffer> {
    const { kit } = await import('#content/art/pictures');
    return sharp(await this.svg(kit('glint')))
      .png()
      .toBuffer();
  }

  /** Returns the outline of a text as an SVG path. The text is centered at x = 0. */
  private line(text: string, size: number, y: number): string {
    this.font ??= opentype.parse(new Uint8Array(readFileSync(require.resolve(titleFont))).buffer);
    return pathData(this.font.getPath(text, -this.font.getAdvanceWidth(text, size) / 2, y, size));
  }

  private glyphs({
    text,
    size,
    outline,
    face: [light, deep],
  }: {
    text: string;
    size: number;
    outline: string;
    face: readonly [string, string];
  }): string {
    const d = this.line(text, size, size * 0.37);
    const line = `stroke="${outline}" stroke-width="${(size * 0.2).toFixed(1)}" stroke-linejoin="round"`;
    return `<linearGradient id="face" x1="0" y1="0" x2="0" y2="1"><stop offset=".3" stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient>
<path d="${d}" transform="translate(0 ${size * 0.055})" fill="${outline}" ${line}/><path d="${d}" fill="${outline}" ${line}/><path d="${d}" fill="url(#face)"/>`;
  }
}

/** Returns the outline of letters as an SVG path. */
export function pathData(path: Path): string {
  return path.commands
    .map(
      ({ type, x1, y1, x2, y2, x, y }) =>
        type + [x1, y1, x2, y2, x, y].flatMap((value) => (value === undefined ? [] : [value.toFixed(2)])).join(' '),
    )
    .join('');
}

function emojiFile(code: string): string {
  const file = join(emojiFolder, `${code}.webp`);
  if (!existsSync(file)) throw new Error(`There is no emoji picture "${code}" in @lobehub/fluent-emoji-3d.`);
  return file;
}

function visibleArea({ data, info }: Pixels) {
  const { width, height, channels } = info;
  let [left, top, right, bottom] = [width, height, -1, -1];
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if ((data[(y * width + x) * channels + 3] ?? 0) < MIN_VISIBLE_ALPHA) continue;
      if (x < left) left = x;
      if (x > right) right = x;
      if (y < top) top = y;
      if (y > bottom) bottom = y;
    }
  }
  return right < 0 ? undefined : { left, top, width: right - left + 1, height: bottom - top + 1 };
}
