// Measures which part of an emoji picture is visible, so that the emoji can stand on the ground. The results are stored
// in .cache.
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import sharp from 'sharp';

/** Edges of the visible part, as shares of the picture's size. */
export type VisibleArea = readonly [left: number, top: number, right: number, bottom: number];

const require = createRequire(import.meta.url);
const emojis = '@lobehub/fluent-emoji-3d/package.json';
const pictures = join(dirname(require.resolve(emojis)), 'assets');
const { version } = require(emojis) as { readonly version: string };
const kept = fileURLToPath(new URL(`../../../.cache/seenParts-${version}.json`, import.meta.url));
const SIDE = 64;

/**
 * Returns the file name of an emoji picture, without ".webp". Tries the code with and without the variation selector
 * "fe0f", because some file names leave it out.
 */
export function codeOf(character: string): string {
  const code = [...character].map((point) => point.codePointAt(0)?.toString(16)).join('-');
  const bare = code.replace(/-fe0f/g, '');
  const found = [code, bare, `${bare}-fe0f`].find((name) => existsSync(join(pictures, `${name}.webp`)));
  if (!found) throw new Error(`There is no emoji picture of "${character}" (${code}).`);
  return found;
}

async function measureVisibleArea(code: string): Promise<VisibleArea> {
  const alpha = await sharp(join(pictures, `${code}.webp`))
    .resize(SIDE, SIDE)
    .extractChannel(3)
    .raw()
    .toBuffer();
  const seen = [...alpha.keys()].filter((i) => (alpha[i] ?? 0) > 60);
  const columns = seen.map((i) => i % SIDE);
  const rows = seen.map((i) => Math.floor(i / SIDE));
  const [left, right] = [Math.min(...columns), Math.max(...columns) + 1];
  const [top, bottom] = [Math.min(...rows), Math.max(...rows) + 1];
  return [left / SIDE, top / SIDE, right / SIDE, bottom / SIDE];
}

export async function visibleAreas(codes: Iterable<string>): Promise<ReadonlyMap<string, VisibleArea>> {
  const known = new Map<string, VisibleArea>(
    existsSync(kept) ? Object.entries(JSON.parse(readFileSync(kept, 'utf8')) as { [code: string]: VisibleArea }) : [],
  );
  const missing = [...new Set(codes)].filter((code) => !known.has(code));
  if (missing.length) {
    for (const code of missing) known.set(code, await measureVisibleArea(code));
    mkdirSync(dirname(kept), { recursive: true });
    writeFileSync(kept, JSON.stringify(Object.fromEntries(known)));
  }
  return known;
}
