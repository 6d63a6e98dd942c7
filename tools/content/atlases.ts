import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import opentype, { type Font } from 'opentype.js';
import type { AtlasPlan } from '#content/art/AtlasPlan';
import type { LettersPlan } from '#content/art/letters';
import { drawing, type Picture } from '#content/art/pictures';
import type { StoredFrame, StoredLetter, StoredPage } from '#engine/assets/formats';
import type { Bundles } from './Bundles';
import type { Cache } from './Cache';
import { pathData, type Rasteriser } from './Rasteriser';
import { Sheet } from './Sheet';

export interface Art {
  readonly atlases: { readonly [path: string]: AtlasPlan };
  readonly fonts: { readonly [path: string]: LettersPlan };
  readonly singles: { readonly [path: string]: Picture };
}

const RESOLUTION = 2;
/** Suffix of sheets whose frames are needed soon after the start. */
const SOON_SUFFIX = '-soon';
/** Placeholder for a frame that is not drawn yet. */
const EMPTY_FRAME: StoredFrame = { rect: [0, 0, 1, 1] };

/** Builds the pictures of atlases and bitmap fonts, and single pictures. Adds them to their bundles. */
export async function buildArt(art: Art, bundles: Bundles, cache: Cache, rasteriser: Rasteriser): Promise<void> {
  const sheets = new Map<string, Sheet>();
  const sheetOf = (path: string): Sheet => {
    const sheet = sheets.get(path) ?? new Sheet(path.slice(path.lastIndexOf('/') + 1), cache, rasteriser);
    sheets.set(path, sheet);
    return sheet;
  };
  const keys = new Map<Picture, string>();
  const plans = [...Object.entries(art.atlases), ...Object.entries(art.fonts)];
  const made = new Set(plans.flatMap(([path, { on = path }]) => (bundles.isWantedPath(path) ? on : [])));
  for (const [path, { on = path, frames, soon = {}, rare = {} }] of Object.entries(art.atlases)) {
    if (!made.has(on)) {
      const names = Object.keys({ ...frames, ...soon, ...rare }).map((name) => [name, EMPTY_FRAME] as const);
      bundles.addPlaceholder('spriteAtlas', path, { pages: [], frames: Object.fromEntries(names) });
      bundles.addDependency(path, on);
      continue;
    }
    for (const [name, picture] of Object.entries({ ...frames, ...soon, ...rare })) {
      if (picture.scale !== RESOLUTION)
        throw new Error(
          `${path}, frame "${name}": atlas pictures have ${RESOLUTION} pixels a unit, not ${picture.scale}.`,
        );
      keys.set(picture, sheetOf(name in soon ? on + SOON_SUFFIX : on).add(picture, name in rare));
    }
  }
  const fonts = Object.entries(art.fonts).flatMap(([path, plan]) => {
    if (!made.has(plan.on)) {
      bundles.addPlaceholder('font', path);
      bundles.addDependency(path, plan.on);
      return [];
    }
    const letters = drawLetters(plan);
    for (const { picture } of letters.values()) if (picture) keys.set(picture, sheetOf(plan.on).add(picture));
    return { path, plan, letters };
  });

  const packed = new Map<string, { pages: readonly StoredPage[]; frames: ReadonlyMap<string, StoredFrame> }>();
  await Promise.all(
    [...sheets].map(async ([path, sheet]) => {
      const { pages, frames } = await sheet.pack();
      const stored = pages.map(({ file, content, width, height, late }) => ({
        ...bundles.page(path, file, content),
        width,
        height,
        resolution: RESOLUTION,
        ...((late || path.endsWith(SOON_SUFFIX)) && { late: true as const }),
      }));
      packed.set(path, { pages: stored, frames });
    }),
  );
  const pagesOf = (path: string) => packed.get(path)?.pages ?? [];
  const find = (path: string, picture: Picture): StoredFrame => {
    const frame = packed.get(path)?.frames.get(keys.get(picture) ?? '');
    if (!frame) throw new Error(`The picture "${picture.name}" is missing on the sheet of ${path}.`);
    return frame;
  };
  const findSoon = (path: string, picture: Picture): StoredFrame => {
    const { page = 0, ...frame } = find(path + SOON_SUFFIX, picture);
    return { page: pagesOf(path).length + page, ...frame };
  };
  for (const [path, { on = path, frames, soon = {}, rare }] of Object.entries(art.atlases)) {
    if (!made.has(on)) continue;
    const frameOnOtherPage = Object.entries(frames).find(([, picture]) => find(on, picture).page);
    if (frameOnOtherPage)
      console.warn(
        `${path}: its frames need more than one page ("${frameOnOtherPage[0]}"). Move some of them to "rare".`,
      );
    const stored = [
      ...Object.entries({ ...frames, ...rare }).map(([name, picture]) => [name, find(on, picture)] as const),
      ...Object.entries(soon).map(([name, picture]) => [name, findSoon(on, picture)] as const),
    ];
    const pages = [...pagesOf(on), ...pagesOf(on + SOON_SUFFIX)];
    bundles.add('spriteAtlas', path, { pages, frames: Object.fromEntries(stored) });
  }
  for (const { path, plan, letters } of fonts) {
    const stored = [...letters].map(([letter, { advance, picture }]) => {
      if (!picture) return [letter, { advance }] as const;
      return [letter, { advance, ...placed(picture, find(plan.on, picture), baselineOf(plan)) }] as const;
    });
    bundles.add('font', path, {
      size: plan.size,
      lineHeight: lineHeightOf(plan),
      baseline: baselineOf(plan),
      tinted: !plan.outline,
      pages: pagesOf(plan.on),
      letters: Object.fromEntries(stored),
    });
  }
  await Promise.all(Object.entries(art.singles).map((single) => buildSingle(single, bundles, cache, rasteriser)));
}

/** Builds a picture that has its own file. */
async function buildSingle([path, picture]: [string, Picture], bundles: Bundles, cache: Cache, rasteriser: Rasteriser) {
  if (!bundles.isWantedPath(path)) return bundles.addPlaceholder('spriteFrame', `${path}/spriteFrame`);
  const sheet = new Sheet(path.slice(path.lastIndexOf('/') + 1), cache, rasteriser);
  const key = sheet.add(picture);
  const { pages, frames } = await sheet.pack();
  const frame = frames.get(key);
  if (!frame) throw new Error(`The picture of ${path} was not packed.`);
  const stored = pages.map(({ file, content, width, height }) => ({
    ...bundles.page(path, file, content),
    width,
    height,
    resolution: picture.scale,
  }));
  bundles.add('spriteFrame', `${path}/spriteFrame`, { pages: stored, frame });
}

// The functions below create bitmap fonts.

const require = createRequire(import.meta.url);
let digits: Font | undefined;
const digitsFont = (): Font => {
  digits ??= opentype.parse(
    new Uint8Array(readFileSync(require.resolve('@fontsource/baloo-2/files/baloo-2-latin-800-normal.woff'))).buffer,
  );
  return digits;
};

const lineHeightOf = ({ size }: LettersPlan): number => size * 1.4;
/**
 * Returns the distance from the top of the line to the baseline. With this distance, digits are in the middle of the
 * line.
 */
function baselineOf(plan: LettersPlan): number {
  const { y1, y2 } = digitsFont().getPath('0', 0, 0, plan.size).getBoundingBox();
  return Math.round((lineHeightOf(plan) - y1 - y2) / 2);
}

function drawLetters({
  size,
  letters,
  outline,
  shows,
}: LettersPlan): Map<string, { advance: number; picture?: Picture }> {
  const font = digitsFont();
  const drawn = new Map<string, { advance: number; picture?: Picture }>([[' ', { advance: size * 0.25 }]]);
  for (const letter of letters) {
    const shown = shows?.[letter] ?? letter;
    if (!font.hasChar(shown)) throw new Error(`The bitmap font has no "${shown}".`);
    const d = pathData(font.getPath(shown, 0, 0, size));
    const advance = Math.round(font.getAdvanceWidth(shown, size) * 100) / 100;
    const border = `stroke="${outline}" stroke-width="${size / 5}" stroke-linejoin="round"`;
    const below = outline
      ? `<path d="${d}" transform="translate(0 2)" fill="${outline}" ${border}/><path d="${d}" fill="${outline}" ${border}/>`
      : '';
    const box = [-size * 0.2, -size, advance + size * 0.4, size * 1.5] as const;
    const name = `letter-${shown}${outline ?? ''}`;
    drawn.set(letter, { advance, picture: drawing(name, box, `${below}<path d="${d}" fill="#fff"/>`) });
  }
  return drawn;
}

/** Returns the position of a letter's visible part, relative to the start of the letter and the top of the line. */
function placed(
  { box, scale }: Picture,
  { trim, ...frame }: StoredFrame,
  baseline: number,
): Pick<StoredLetter, 'at' | 'frame'> {
  const [x = 0, y = 0] = trim ?? [];
  const round = (value: number) => Math.round(value * 100) / 100;
  return { at: [round(box[0] + x / scale), round(baseline + box[1] + y / scale)], frame };
}
