import { expect, test } from 'vitest';
import { readTables, readTexts, type TableName, type Tables } from '../loadTables';
import { brokenRules } from './check';
import { readCode } from './code';
import { checkFiles } from './files';
import { sharedNumbers } from './sharedNumbers';

const world = { tables: readTables(), texts: readTexts(), code: readCode() };

/** Some rules are skipped if an event was removed from the code. These tests need them. */
const whole = { ...world, code: { ...world.code, isWhole: true } };

/** Returns the tables with one changed cell. */
function changed(table: TableName, id: string, column: string, cell: string): Tables {
  const rows = world.tables[table];
  const row = rows.find((each) => each.id === id);
  if (!row || !(column in row)) throw new Error(`"${table}" has no cell "${column}" in row ${id}.`);
  return { ...world.tables, [table]: rows.map((each) => (each === row ? { ...row, [column]: cell } : each)) };
}
const firstOf = (table: TableName): string => world.tables[table][0]?.id ?? '';
const secondOf = (table: TableName): string => world.tables[table][1]?.id ?? '';

test('all rules hold', () => {
  expect(brokenRules(world)).toEqual([]);
});

test.each<readonly [table: TableName, id: string, column: string, cell: string, complaint: string]>([
  ['mergeItems', '10001', 'mergeTarget', '10003', 'item 10001: merges into 10003, not into the next of its line'],
  ['mergeItems', '10001', 'name', 'nobody', 'item 10001: no text for "nobody"'],
  ['mergeItems', '10215', 'useResnum', '0', 'item 10215: pays nothing'],
  ['mergelines', '20001', 'Maxlv', '1', 'line 20001: Maxlv 1, but'],
  ['mainTasks', '41001', 'unlockId', '41001', 'order 41001: waits for itself'],
  ['mainTasks', '41001', 'taskItems', '10215', 'order 41001: asks for 10215, which is no merge good'],
  ['levels', '2', 'needxp', '0', 'level 2: needs no experience'],
  ['lockAreas', '1060001', 'exunlockArea', '1', 'rooms: exactly one room comes first'],
  ['scenes', firstOf('scenes'), 'unlockMagicnum', '101', 'costs more than two visits bring (100)'],
  ['propss', firstOf('propss'), 'itemnum1', '', 'entry 1 is half empty'],
  ['mainboards', firstOf('mainboards'), 'grid', '7,9', 'board 7,9: outside the board, or twice'],
  ['seasoncards', firstOf('seasoncards'), 'level', '6', 'level or showId'],
  ['guides', '210001', 'locations', 'Nowhere', 'guide 210001: unknown token "Nowhere"'],
  ['battlePasss', secondOf('battlePasss'), 'bpPoint', '0', 'points start at 0 and rise with each level'],
  ['propss', '1203410', 'itemtype1', '9', 'cardBattlePasss 1360010: bundle 1203410 holds a card of so many stars'],
  ['gifts', '180001', 'Oriprice', '9999', 'gifts 180001: shows ¥9999 crossed out'],
  ['hotsells', '170008', 'price', '38', 'hotsells 170008: costs ¥38, which cannot be charged by the App Store'],
  ['weekCycleGifts', '2040001', 'realAmount', '22', '¥22, which cannot be charged by WeChat on Android'],
  ['packArrays', '9990005', 'unlockprice', '6,12,20', 'packArrays 9990005: costs ¥20, which cannot be charged by'],
  ['banks', '1230001', 'price', '0', 'banks 1230001: costs ¥0, which cannot be charged by any store'],
  ['gifts', '180001', 'id', '199999', 'row 180001: is missing; src/'],
  ['packs', '30044', 'unlockprice', '0', 'packs 30044: without it no main order is offered'],
  ['packs', '30142', 'unlockprice', '1', 'packs 30142: names no order of group 1, so the group ends'],
  ['menuRules', firstOf('menuRules'), 'cookTool', '2003', 'no machine 2003'],
  ['levelChallengePasss', firstOf('levelChallengePasss'), 'boardColor', 'red', '"red" is no colour of six digits'],
  ['xmasStages', firstOf('xmasStages'), 'target', '0', 'has no goal'],
  ['bingoRewards', firstOf('bingoRewards'), 'exchangeNum', '6', 'has 1 to 5 places'],
])('a broken cell is told: %s %s, %s "%s"', (table, id, column, cell, complaint) => {
  const problems = brokenRules({ ...whole, tables: changed(table, id, column, cell) });
  expect(problems.join('\n')).toContain(complaint);
});

test.each([
  ['UI_savefail', undefined, 'no text for "UI_savefail"'],
  ['UI_savefail', 'Saved %s', '"UI_savefail" says "%s", but only &0, &1 … are replaced'],
  ['nobody_asks', 'Hello', '"nobody_asks" is used by no table, no screen and no code'],
])('a broken text is told: %s is %s', (key, words, complaint) => {
  const { [key]: _, ...others } = world.texts;
  const problems = brokenRules({ ...whole, texts: words ? { ...others, [key]: words } : others });
  expect(problems.join('\n')).toContain(complaint);
});

test('whoever writes a number that does two things hears of both', () => {
  const packs = [{ id: '30366', unlockprice: '5' }];
  expect(sharedNumbers({ ...world.tables, packs })).toEqual([
    'packs 30366: 5 is the number of smartOrderLife (120 without it) and of outerRingShells (5 without it)',
  ]);
});

test.each([
  ['id\tname\n1\tone', []],
  ['id\tname\n1\tone\t', ['t 1: 3 cells for 2 columns']],
  ['id\tname\n1\t one', ['t 1: a cell has blanks at its edge or beside a comma']],
  ['id\tname\n1\t"one"', ['t: holds a quote or a carriage return']],
  ['id\tid\n1\t2', ['t: a column name stands twice']],
])('how a table is written: %j', (file, complaints) => {
  const told: string[] = [];
  checkFiles(new Map([['t', file]]), { bad: (where, what) => told.push(`${where}: ${what}`) });
  expect(told).toEqual(complaints);
});
