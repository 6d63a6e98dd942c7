import { mkdir, readdir, readFile, rm, writeFile } from 'node:fs/promises';
import { createRequire } from 'node:module';
import { join } from 'node:path';
import subsetFont from 'subset-font';
import type { WebFont } from '#engine/assets/formats';
import { type Cache, codeOf, md5, writeIfChanged } from './Cache';

const require = createRequire(import.meta.url);
// The font "Baloo 2" is called "Baloo" here, because Firefox refuses names in which a word starts with a digit.
const FONTS = [
  { family: 'Noto Sans SC', weight: 900, source: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-900-normal.woff' },
  { family: 'Noto Sans SC', weight: 700, source: 'noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal.woff' },
  { family: 'Baloo', weight: 800, source: 'baloo-2/files/baloo-2-latin-800-normal.woff' },
];
const LATIN_LETTERS = `${Array.from({ length: 95 }, (_, i) => String.fromCharCode(32 + i)).join('')}·×…—“”‘’`;
/** Letters of the countdowns of events. */
const CLOCK_LETTERS = '天时分秒活动即将开始结束';
/** Chinese letters, Chinese punctuation, and characters of full width. */
const CHINESE_LETTERS = /[\u3000-\u303f\u4e00-\u9fff\uff00-\uffef]/g;

/**
 * Texts that a new player reads until the tutorial is completed. `texts` matches names of texts, and `screens` matches
 * paths of prefabs. `npm run test:newcomer` fails if a letter is missing.
 */
const FIRST_TEXTS = {
  texts: /^(guide_2100[01]|novice_story|item_(1000[1-5]|10111|10215)(_d)?$|room_1060001|build_10701|UI_(discard|have))/,
  screens:
    /^prefabs.(gameassets.(loading|-views.(main|board-2|drawing|order|screen|status|task-3|tutorial|uplevel))|kit.(board|room|tabBar)|remote.-story)/,
};
/** Texts that returning players read in the first minutes of a visit. */
const EARLY_TEXTS = {
  texts: /^(guide|novice|npc|room|UI(?!_(group|sign))|tishi|TC|tip)|^item_10[012]|^(build_107|think_10600)0[12]/,
  // The texts of the menu are in kit/drawer.
  screens: /^prefabs.(gameassets|kit.drawer)/,
};

const findLetters = (text: string): readonly string[] => text.match(CHINESE_LETTERS) ?? [];

/** Returns the files of a folder that can contain texts of the game, with their paths and contents. */
async function textsOf(folder: string): Promise<readonly (readonly [file: string, text: string])[]> {
  const files = (await readdir(folder, { recursive: true })).filter((file) =>
    /(?<!\.test)\.(ts|json|tsv|txt)$/.test(file),
  );
  // A file may be renamed while its folder is read.
  return Promise.all(files.map(async (file) => [file, await readFile(join(folder, file), 'utf8').catch(() => '')]));
}

/**
 * Returns the letters of the game's texts in three parts: for new players, for the first minutes of a visit, and the
 * rest. No letter is in two parts.
 */
async function sortLetters(content: string, code: string): Promise<readonly string[]> {
  const [files, codes] = await Promise.all([textsOf(content), textsOf(code)]);
  const labels = files
    .filter(([file]) => /^texts/.test(file))
    .flatMap(([, text]) => Object.entries(JSON.parse(text || '{}') as Record<string, string>));
  const textsIn = ({ texts, screens }: typeof FIRST_TEXTS) => [
    ...labels.filter(([name]) => texts.test(name)),
    ...files.filter(([file]) => screens.test(file)),
  ];
  const known = new Set<string>();
  return [[['', CLOCK_LETTERS] as const, ...textsIn(FIRST_TEXTS)], [...codes, ...textsIn(EARLY_TEXTS)], files].map(
    (part, index) => {
      const letters = new Set(part.flatMap(([, text]) => findLetters(text)).filter((letter) => !known.has(letter)));
      for (const letter of letters) known.add(letter);
      return `${index ? '' : LATIN_LETTERS}${[...letters].sort().join('')}`;
    },
  );
}

/** Writes subsets of the page's fonts, and the list "fonts/fonts.json". Returns the size of the subsets in bytes. */
export async function buildWebFonts(content: string, code: string, out: string, cache: Cache): Promise<number> {
  const parts = await sortLetters(content, code);
  const recipe = await codeOf(import.meta.url, 'webFonts.ts');
  const files = FONTS.flatMap((font) =>
    (font.family === 'Baloo' ? [LATIN_LETTERS] : parts).map((letters, part) => ({
      ...font,
      letters,
      isLate: part > 0,
    })),
  );
  const list = await Promise.all(
    files.map(async ({ family, weight, source, letters, isLate }): Promise<WebFont & { readonly content: Buffer }> => {
      const content = await cache.file('fonts', [recipe, source, letters], async () =>
        subsetFont(await readFile(require.resolve(`@fontsource/${source}`)), letters, { targetFormat: 'woff2' }),
      );
      const file = `${family.toLowerCase().replaceAll(' ', '-')}-${weight}-${md5(content).slice(0, 10)}.woff2`;
      return { family, weight, file, size: content.length, content, ...(isLate && { later: letters }) };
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
