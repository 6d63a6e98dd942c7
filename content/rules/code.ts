import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const SOURCE = fileURLToPath(new URL('../../src', import.meta.url));
/** Files that are not part of the game, or are generated. */
const NO_GAME = /\.test\.ts$|testTables|testing\/|headless\/|generated\//;
/** packNumber.ts also lists ids of rows that may be missing, so it is left out of `Code.ids`. */
const NUMBERS = 'config/packNumber.ts';

/** Names in the game's code, to compare with the tables and texts. */
export interface Code {
  /** Strings in the code that can be keys of texts. */
  readonly quoted: ReadonlySet<string>;
  /** Strings that can be ids of table rows, each with a file that contains it. */
  readonly ids: ReadonlyMap<string, string>;
  /** Keys of texts, each with a file that uses it. */
  readonly texts: ReadonlyMap<string, string>;
  /** Number of values that the code fills into a text, by the key of the text. */
  readonly valueCounts: ReadonlyMap<string, number>;
  /**
   * Names that the code registers, without the endings "Location" and "Action". The table "guides" uses some of them.
   */
  readonly guideWords: ReadonlySet<string>;
  /**
   * False if an event was removed from the code. Unused texts and unknown names in the table "guides" are then allowed.
   */
  readonly isWhole: boolean;
}

/** A row in the list of events in src/events/README.md, which names the folders of an event. */
const EVENT_ROW = /^\| (?:\d[\d, ]*|none) \| ([\w, ]+?) \|/gm;

const ID = /'([1-9]\d{4,6})'/g;
const SHOWS = /(?:TipsManager\.instance\?\.show|getLabel|getStringForKey|playBrushAnimation)\(([^,;)]*)/g;
/** Calls such as `getLabel('pack_times', [left])`. */
const FILLED = /(?:show|getLabel)\(\s*'(\w+)',\s*\[((?:[^[\]]|\[[^[\]]*\])*)\]/g;
/** Strings with these prefixes count as keys of texts. */
const KEY = /'((?:UI|tishi|cdkey)_\w+)'/g;
const REGISTERED =
  /register(?:(?:Entrance)?Location|Step|Class|GuideDataSource|GuideDelegate)\(\s*'(\w+?)(?:Location|Action)?'/g;
const REGISTERED_TOGETHER = /of \[([^\]]*)\]\)\s*\{?\s*register(?:Location|Step)\(/g;

const words = (code: string, pattern: RegExp): string[] => [...code.matchAll(pattern)].map(([, word = '']) => word);
const quotedIn = (code: string): string[] => words(code, /'([\w-]+)'/g);

/** Returns the length of a list in code. Arguments of calls are removed first, because they can contain commas. */
function countValues(code: string): number {
  const shorter = code.replace(/\([^()]*\)/g, '');
  return shorter === code ? code.split(',').filter((value) => value.trim()).length : countValues(shorter);
}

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
    valueCounts: new Map(
      game.flatMap(({ code }) =>
        [...code.matchAll(FILLED)].map(([, key = '', values = '']) => [key, countValues(values)]),
      ),
    ),
    guideWords: new Set(
      game.flatMap(({ code }) => [...words(code, REGISTERED), ...words(code, REGISTERED_TOGETHER).flatMap(quotedIn)]),
    ),
    isWhole: hasAllEvents(),
  };
}
