import { TutorialOption } from '#guide/TutorialParams';
import { headOf, list } from '../loadTables';
import type { Code } from './code';
import type { Inspection } from './Inspection';

/** Locations that are followed by the id of an item. */
const POINT_AT_ITEMS = ['BoardBorn', 'BoardGridItem', 'BoardGridAllItems'];
const FLAG = /^(true|false)$/;

export function checkGuides({ guideWords, isWhole }: Code, { rows, bad, has, text, item }: Inspection): void {
  for (const row of rows('guides')) {
    const where = `guide ${row.id}`;
    const shows = list(row.display).reduce((bits, each) => bits | Number(each), 0);
    if (row.next !== '0' && !has('guides', row.next)) bad(where, `next row ${row.next} does not exist`);
    for (const word of [...list(row.locations), ...list(row.action)]) {
      const stem = headOf(word);
      if (isWhole && !guideWords.has(stem)) bad(where, `unknown token "${word}"`);
      if (POINT_AT_ITEMS.includes(stem)) item(where, word.split('_')[1]);
    }
    if (row.force === 'true' && !row.action) bad(where, 'a forced row without a step locks the game');
    if (row.force === 'true' && !shows) bad(where, 'a forced row must show something');
    if (!FLAG.test(row.force) || !FLAG.test(row.overlay)) bad(where, 'flags are true or false');
    if (row.npcLang) text(where, row.npcLang, shows & TutorialOption.Prompt ? 16 : 40);
  }
}
