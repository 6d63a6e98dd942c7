import { TutorialOption } from '#guide/TutorialParams';
import { headOf, list } from '../loadTables';
import type { Code } from './code';
import type { Inspection } from './Inspection';

/** Locations and actions that contain the id of an item, such as "BoardBorn_10001". */
const POINT_AT_ITEMS = ['BoardBorn', 'BoardGridItem', 'BoardGridAllItems'];
const FLAG = /^(true|false)$/;

export function checkGuides({ guideWords, isWhole }: Code, inspection: Inspection): void {
  const { rows, report, has, checkText, item } = inspection;
  for (const row of rows('guides')) {
    const where = `guide ${row.id}`;
    const shows = list(row.display).reduce((bits, each) => bits | Number(each), 0);
    if (row.next !== '0' && !has('guides', row.next)) report(where, `next row ${row.next} does not exist`);
    if (isRepeated(row.id, inspection))
      report(where, 'comes again after itself, so the tutorial never ends. Its last row needs 0 in "next"');
    for (const word of [...list(row.locations), ...list(row.action)]) {
      const stem = headOf(word);
      if (isWhole && !guideWords.has(stem)) report(where, `unknown location or action "${word}"`);
      if (POINT_AT_ITEMS.includes(stem)) item(where, word.split('_')[1]);
    }
    if (row.force === 'true' && !row.action) report(where, 'a forced row without an action would lock the game');
    if (row.force === 'true' && !shows) report(where, 'a forced row must show something');
    if (!FLAG.test(row.force) || !FLAG.test(row.overlay)) report(where, 'force and overlay must be true or false');
    if (row.npcLang) checkText(where, row.npcLang, shows & TutorialOption.Prompt ? 16 : 40);
  }
}

/** True if the rows that follow a row of a tutorial lead back to it. */
function isRepeated(id: string, { row }: Inspection): boolean {
  const later = new Set<string>();
  for (let next = row('guides', id)?.next; next && !later.has(next); next = row('guides', next)?.next) later.add(next);
  return later.has(id);
}
