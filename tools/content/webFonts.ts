import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import type { WebFont } from '#engine/assets/formats';
import { type Cache, codeOf, md5, writeIfChanged } from './Cache';

const require = createRequire(import.meta.url);
const FONTS = [
  { family: 'Noto Sans SC', weight: 900, source: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-900-normal.woff' },
  { family: 'Noto Sans SC', weight: 700, source: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal.woff' },
  { family: 'Baloo 2', weight: 800, source: 'baloo-2/files/baloo-2-latin-800-normal.woff' },
];
const ALWAYS = `${Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('')}·×…—“”‘’`;
/** Chinese letters, their punctuation and full-width signs. */
const CHINESE = /[\u3000-\u303f\u4e00-\u9fff\uff00-\uffef]/g;

/** Every letter that texts, tables, prefabs or code can show; players' own names fall back to the system's font. */
async function lettersOf(folders: readonly string[]): Promise<string> {
  const letters = new Set(ALWAYS);
  await Promise.all(
    folders.map(async (folder) => {
      const files = await readdir(folder, { recursive: true });
      const texts = files.filter((file) => /(?<!\.test)\.(ts|json|tsv|txt)$/.test(file));
      // A file may be renamed while its folder is read.
      const contents = texts.map((file) => readFile(join(folder, file), 'utf8').catch(() => ''));
      for (const text of await Promise.all(contents)) {
        for (const letter of text.match(CHINESE) ?? []) letters.add(letter);
      }
    }),
  );
  return [...letters].sort().join('');
}

/** Writes the fonts of the page, each with only the letters that the game uses, and their list "fonts/fonts.json". */
export async function buildWebFonts(folders: readonly string[], out: string, cache: Cache): Promise<number> {
  const letters = await lettersOf(folders);
  const code = await codeOf(import.meta.url, 'webFonts.ts');
  const list = await Promise.all(
    FONTS.map(async ({ family, weight, source }): Promise<WebFont & { readonly content: Buffer }> => {
      const content = await cache.file('fonts', [code, source, letters], async () =>
        subsetFont(await readFile(require.resolve(`@fontsource/${source}`)), letters, { targetFormat: 'woff2' }),
      );
      const file = `${family.toLowerCase().replaceAll(' ', '-')}-${weight}-${md5(content).slice(0, 10)}.woff2`;
      return { family, weight, file, size: content.length, content };
    }),
  );
  const folder = join(out, 'fonts');
  await writeFonts(folder, list);
  return list.reduce((sum, { size }) => sum + size, 0);
}

async function writeFonts(folder: string, list: readonly (WebFont & { readonly content: Buffer })[]): Promise<void> {
  await mkdir(folder, { recursive: true });
  const present = await readdir(folder);
  const wanted = new Set(list.map(({ file }) => file));
  for (const { file, content } of list) if (!present.includes(file)) await writeFile(join(folder, file), content);
  await writeIfChanged(join(folder, 'fonts.json'), JSON.stringify(list.map(({ content: _, ...font }) => font)));
  for (const file of present) if (file.endsWith('.woff2') && !wanted.has(file)) await rm(join(folder, file));
}
