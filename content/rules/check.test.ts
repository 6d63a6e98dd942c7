import { expect, test } from 'vitest';
import { readTables, readTexts, type TableName, type Tables } from '../loadTables';
import { brokenRules } from './check';
import { readCode } from './code';
import { checkFiles } from './files';
import { sharedNumbers } from './sharedNumbers';

const world = { tables: readTables(), texts: readTexts(), code: readCode() };

/** Treats all events as present, because some rules are skipped if an event was removed from the code. */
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

test('finds no problem in the tables and texts', () => {
  expect(brokenRules(world)).toEqual([]);
});

test.each<readonly [table: TableName, id: string, column: string, cell: string, message: string]>([
  ['mergeItems', '10001', 'mergeTarget', '10003', 'item 10001: merges into 10003, not into the next item of its line'],
  ['mergeItems', '10001', 'name', 'nobody', 'item 10001: no text for "nobody"'],
  ['mergeItems', '10215', 'useResnum', '0', 'item 10215: gives nothing'],
  ['mergelines', '20001', 'Maxlv', '1', 'line 20001: Maxlv 1, but'],
  ['mainTasks', '41001', 'unlockId', '41001', 'order 41001: can only open after itself'],
  ['mainTasks', '41001', 'taskType', '9', 'order 41001: taskType 9 is not possible, only 1, 2, 3'],
  ['mainTasks', '41001', 'taskItems', '10215', 'order 41001: needs 10215, which is not an ordinary item'],
  ['levels', '2', 'needxp', '0', 'level 2: needs no experience'],
  ['lockAreas', '1060001', 'exunlockArea', '1', 'rooms: exactly one room must be the first (exunlockArea 0)'],
  ['scenes', firstOf('scenes'), 'unlockMagicnum', '101', 'costs more stars than a player earns in two visits (100)'],
  ['propss', firstOf('propss'), 'itemnum1', '', 'entry 1 needs a type, an id and a number'],
  ['mainboards', firstOf('mainboards'), 'grid', '7,9', 'board 7,9: is outside of the board, or has two rows'],
  ['seasoncards', firstOf('seasoncards'), 'level', '6', 'has an invalid level or showId'],
  ['guides', '210001', 'locations', 'Nowhere', 'guide 210001: unknown location or action "Nowhere"'],
  ['battlePasss', secondOf('battlePasss'), 'bpPoint', '0', 'points must start at 0 and rise with each level'],
  [
    'propss',
    '1203410',
    'itemtype1',
    '9',
    'cardBattlePasss 1360010: bundle 1203410 contains a card of a certain rarity',
  ],
  ['gifts', '180161', 'props', '1250001', 'gifts 180161: sells a raffle ticket in bundle 1250001'],
  ['valentinePasss', '2190002', 'kelaoGift', '1250004', 'valentinePasss 2190002: sells a raffle ticket'],
  ['valentinePasss', '2190003', 'unlockDiamond', '1', 'valentinePasss 2190002: gives a raffle ticket, but levels'],
  ['shops', '1090041', 'items', '37', 'shops 1090041: sells a raffle ticket'],
  ['propss', '1246021', 'itemnum1', '80', 'that are not free are worth 80 energy, but cost ¥3'],
  ['gifts', '180493', 'actType', '1', 'gifts 180493: has no picture in art/goods.ts'],
  ['gifts', '180001', 'pagetitle', '1', 'gifts 180001: has no title "1" in art/storeAtlases.ts'],
  ['gifts', '180001', 'Oriprice', '9999', 'gifts 180001: shows ¥9999 crossed out'],
  [
    'newPlayerGifts',
    '1310000',
    'prices',
    '1,12,6',
    'newPlayerGifts 1310000, bundle 1204202: costs more than newPlayerGifts 1310000, bundle 1204203',
  ],
  ['hotsells', '170008', 'price', '38', 'hotsells 170008: costs ¥38, which cannot be charged by the App Store'],
  ['weekCycleGifts', '2040001', 'realAmount', '22', '¥22, which cannot be charged by WeChat on Android'],
  ['packArrays', '9990005', 'unlockprice', '6,12,20', 'packArrays 9990005: costs ¥20, which cannot be charged by'],
  ['banks', '1230001', 'price', '0', 'banks 1230001: costs ¥0, which cannot be charged by any store'],
  ['gifts', '180001', 'id', '199999', 'row 180001: is missing, but src/'],
  ['packs', '30044', 'unlockprice', '0', 'packs 30044: without it, no main order appears'],
  ['packs', '30142', 'unlockprice', '1', 'packs 30142: is no order of group 1'],
  ['menuRules', firstOf('menuRules'), 'cookTool', '2003', 'no machine 2003'],
  [
    'levelChallengePasss',
    firstOf('levelChallengePasss'),
    'boardColor',
    'red',
    '"red" is not a colour of six hexadecimal digits',
  ],
  ['xmasStages', firstOf('xmasStages'), 'target', '0', 'needs a goal above 0'],
  ['bingoRewards', firstOf('bingoRewards'), 'exchangeNum', '6', 'must have 1 to 5 places'],
])('reports a problem if %s %s has the %s "%s"', (table, id, column, cell, message) => {
  const problems = brokenRules({ ...whole, tables: changed(table, id, column, cell) });
  expect(problems.join('\n')).toContain(message);
});

test.each([
  ['UI_savefail', undefined, 'no text for "UI_savefail"'],
  ['UI_savefail', 'Saved %s', '"UI_savefail" contains "%s", but only &0, &1 … are replaced'],
  ['cup_news_won', '奖杯已经有啦，快来争榜首', '"cup_news_won" is longer than 9 characters'],
  ['unused_text', 'Hello', '"unused_text" is not used by any table, prefab or code'],
])('reports a problem if the text %s is %s', (key, words, message) => {
  const { [key]: _, ...others } = world.texts;
  const problems = brokenRules({ ...whole, texts: words ? { ...others, [key]: words } : others });
  expect(problems.join('\n')).toContain(message);
});

test('reports a row of "packs" that is used for two numbers', () => {
  const packs = [{ id: '30366', unlockprice: '5' }];
  expect(sharedNumbers({ ...world.tables, packs })).toEqual([
    'packs 30366: 5 is used as smartOrderLife (default 120) and as outerRingShells (default 5)',
  ]);
});

test.each([
  ['id\tname\n1\tone', []],
  ['id\tname\n1\tone\t', ['t 1: 3 cells for 2 columns']],
  ['id\tname\n1\t one', ['t 1: a cell has spaces at its ends or beside a comma']],
  ['id\tname\n1\t"one"', ['t: contains a quotation mark or a carriage return']],
  ['id\tid\n1\t2', ['t: two columns have the same name']],
])('checks the format of the table file %j', (file, messages) => {
  const told: string[] = [];
  checkFiles(new Map([['t', file]]), { report: (where, what) => told.push(`${where}: ${what}`) });
  expect(told).toEqual(messages);
});
