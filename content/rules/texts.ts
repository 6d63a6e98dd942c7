import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Code } from './code';
import type { Inspection } from './Inspection';
import { SHORT_TEXTS } from './shortTexts';

const PREFABS = fileURLToPath(new URL('../prefabs', import.meta.url));
/** Maximum number of characters in a line, in a sentence, and in a speech bubble of a room. */
const [MAX_LINE, MAX_SENTENCE, MAX_SPEECH] = [20, 60, 10];
/** Maximum number of characters in the ribbon of a notice. Longer texts are cut off. */
const MAX_NOTICE = 9;
const SENTENCES = ['UI_sell_remind', 'UI_discard_remind', 'GIVE_CARD_LIST_FLUU_TIP', 'UI_room_migrate_content'];
/** Incomplete keys, to which the code adds the number of a group. */
const INCOMPLETE_KEYS = ['UI_groupb', 'UI_signb'];

/** Checks the texts whose keys are not in tables, and the names in the tables "builds" and "chapters". */
export function checkShownTexts(code: Code, { rows, checkText, shown }: Inspection): void {
  for (const key of SHORT_TEXTS) checkText('texts', key, MAX_LINE);
  for (const key of SENTENCES) checkText('texts', key, MAX_SENTENCE);
  for (const [key, file] of code.texts)
    if (!INCOMPLETE_KEYS.includes(key)) checkText(file, key, Number.POSITIVE_INFINITY);
  for (const { id, buildName } of rows('builds')) checkText(`old object ${id}`, buildName, 8);
  for (const { id, chapterName } of rows('chapters')) checkText(`chapter ${id}`, chapterName, 8);
  for (const file of readdirSync(PREFABS, { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.ts')) continue;
    const prefab = readFileSync(join(PREFABS, file), 'utf8');
    for (const [, key = ''] of prefab.matchAll(/'(think_\d+_\w+)'/g)) checkText(file, key, MAX_SPEECH);
    for (const [, key = ''] of prefab.matchAll(/i18nKey: '(\w+)'/g)) checkText(file, key, MAX_SENTENCE);
  }
  // Marks two more texts of each item line as used, because the collection book can show them.
  for (const { title } of rows('mergelines')) for (const more of ['d', 'end']) shown.add(`${title}_${more}`);
}

/**
 * Reports unused texts, wrong or missing placeholders, and long notices. Must run last, after all other rules have
 * marked the texts that are shown.
 */
export function checkTexts(code: Code, { texts, shown, report }: Inspection): void {
  for (const [key, words] of Object.entries(texts)) {
    const [sign] = /%[sd]|\{\d*\}/.exec(words) ?? [];
    if (sign) report('texts', `"${key}" contains "${sign}", but only &0, &1 … are replaced`);
    if (key.includes('_news_') && [...words].length > MAX_NOTICE)
      report('texts', `"${key}" is longer than ${MAX_NOTICE} characters`);
    for (let i = 0; i < (code.valueCounts.get(key) ?? 0); i++)
      if (!words.includes(`&${i}`)) report('texts', `"${key}" must contain &${i}, where the game shows a value`);
    const isUsed = shown.has(key) || code.quoted.has(key);
    if (code.isWhole && !isUsed) report('texts', `"${key}" is not used by any table, prefab or code`);
  }
}
