import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const SOURCE = fileURLToPath(new URL('../../src', import.meta.url));
/** What runs in tests alone, and what is written by tools, asks for nothing. */
const NO_GAME = /\.test\.ts$|testTables|testing\/|headless\/|generated\//;
/** It names a row for each number, and many may be missing. */
const NUMBERS = 'config/packNumber.ts';

/** What the game's code asks for by name, so that tables and texts have it. */
export interface Code {
  /** Whatever stands in quotes may be the key of a text. */
  readonly quoted: ReadonlySet<string>;
  /** Ids of rows, each with a file that names it. */
  readonly ids: ReadonlyMap<string, string>;
  /** Keys of texts, each with a file that shows it. */
  readonly texts: ReadonlyMap<string, string>;
  /** What rows of guides point at and do. */
  readonly guideWords: ReadonlySet<string>;
  /** Nobody has taken an event out: what only that one asked for may stay in tables and texts. */
  readonly isWhole: boolean;
}

/** The guide of events has a row for each, with the names of its folders. */
const EVENT_ROW = /^\| (?:\d[\d, ]*|none) \| ([\w, ]+?) \|/gm;

const ID = /'([1-9]\d{4,6})'/g;
const SHOWS = /(?:TipsManager\.instance\?\.show|getLabel|getStringForKey|playBrushAnimation)\(([^,;)]*)/g;
/** Keys with these beginnings are texts wherever they stand. */
const KEY = /'((?:UI|tishi|cdkey)_\w+)'/g;
const REGISTERED =
  /register(?:(?:Entrance)?Location|Step|Class|GuideDataSource|GuideDelegate)\(\s*'(\w+?)(?:Location|Action)?'/g;
const REGISTERED_TOGETHER = /of \[([^\]]*)\]\)\s*\{?\s*register(?:Location|Step)\(/g;

const words = (code: string, pattern: RegExp): string[] => [...code.matchAll(pattern)].map(([, word = '']) => word);
const quotedIn = (code: string): string[] => words(code, /'([\w-]+)'/g);

function hasAllEvents(): boolean {
  const events = join(SOURCE, 'events');
  const folders = words(readFileSync(join(events, 'README.md'), 'utf8'), EVENT_ROW).flatMap((each) => each.split(', '));
  return folders.every((folder) => existsSync(join(events, folder)));
}

export function readCode(): Code {
  const files = readdirSync(SOURCE, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.ts'));
  const all = files.map((file) => ({ file, code: readFileSync(join(SOURCE, file), 'utf8') }));
  const game = all.filter(({ file }) => !NO_GAME.test(file) && file !== NUMBERS);
  const named = (find: (code: string) => readonly string[]) =>
    new Map(game.flatMap(({ file, code }) => find(code).map((word) => [word, `src/${file}`] as const)));
  return {
    quoted: new Set(all.flatMap(({ code }) => quotedIn(code))),
    ids: named((code) => words(code, ID)),
    texts: named((code) => [
      ...words(code, KEY),
      ...words(code, SHOWS).flatMap((shown) => words(shown, /'(\w+_\w+)'/g)),
    ]),
    guideWords: new Set(
      game.flatMap(({ code }) => [...words(code, REGISTERED), ...words(code, REGISTERED_TOGETHER).flatMap(quotedIn)]),
    ),
    isWhole: hasAllEvents(),
  };
}
