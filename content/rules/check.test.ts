import { expect, test } from 'vitest';
import { type Run, runs } from '../calendar';
import { readTables, readTexts, type TableName, type Tables } from '../loadTables';
import { type Letter, letters } from '../mails';
import { type Pass, passes } from '../passes';
import { checkRun, typesWithoutRun } from './calendar';
import { brokenRules } from './check';
import { readCode } from './code';
import { checkColumnsPage, readColumnsPage } from './columns';
import { checkFiles } from './files';
import { inspect } from './Inspection';
import { checkLetters } from './letters';
import { checkPass } from './passes';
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
  ['mergeItems', '10215', 'iconRes', 'item_event_1f33e', 'item 10215: has the same picture as item 10001'],
  ['mergeItems', '10065', 'bubbleItems', '10004', 'item 10065: its bubble offers 10004, an item of another line'],
  ['mergelines', '20001', 'Maxlv', '1', 'line 20001: Maxlv 1, but'],
  ['mainTasks', '41001', 'unlockId', '41001', 'order 41001: can only open after itself'],
  ['mainTasks', '41001', 'taskType', '9', 'order 41001: taskType 9 is not possible, only 1, 2, 3'],
  ['mainTasks', '41001', 'taskItems', '10215', 'order 41001: needs 10215, which is not an ordinary item'],
  ['mainTasks', '41001', 'rewardMagicnum', '500', 'order 41001: gives 500 stars'],
  ['mainTasks', '41001', 'taskItems', '10010,10010', 'order 41001: needs items worth 1024 energy'],
  ['mainTasks', '41001', 'Levelunlockid', '99', 'order 41001: never appears, because there is no level 99'],
  ['mainTasks', '41001', 'unlockItems', '10260', 'order 41001: never appears, because players never get 10260'],
  ['mainTasks', '55018', 'recyleLines', '20060', 'order 55018: removes the producers for'],
  ['entrusts', '2270001', 'unlockId', '2270002', 'commission 2270002: can only open after itself'],
  ['entrustTasks', '22700011', 'unlockId', '22700012', 'commission order 22700011: can only open after itself'],
  ['entrusts', '2270002', 'recycleLine', '20003', 'commission 2270002: removes the producers for'],
  ['mergeItems', '10111', 'energyUse', '200', 'mergeItems 10111 energyUse: is 200, but no other row has more than 1'],
  ['propss', '1202401', 'itemnum1', '50000', 'propss 1202401 itemnum1: is 50000, but no other row has more than'],
  ['mainTasks', '49999', 'rewardItems', '', 'needs 10062, but players never get its producer'],
  ['levels', '2', 'needxp', '0', 'level 2: needs no experience'],
  ['levels', '5', 'needxp', '20', 'room 1060002: costs 131 stars, but the levels 5 to 8 need 132 experience'],
  ['scenes', '1070203', 'xpreward', '12', 'object 1070203: gives 12 experience for 11 stars'],
  ['lockAreas', '1060001', 'unlockprogress', '3,6,7', 'lockAreas 1060001: the last reward comes after 7 of 8'],
  ['lockAreas', '1060001', 'exunlockArea', '1', 'rooms: exactly one room must be the first (exunlockArea 0)'],
  ['scenes', firstOf('scenes'), 'unlockMagicnum', '101', 'costs more stars than a player earns in two visits (100)'],
  ['propss', firstOf('propss'), 'itemnum1', '', 'entry 1 needs a type, an id and a number'],
  ['mainboards', firstOf('mainboards'), 'grid', '7,9', 'board 7,9: is outside of the board, or has two rows'],
  [
    'scenes',
    '1070203',
    'id',
    '1070211',
    'object 1070211: has no position in content/prefabs/remote/-rooms/-room1060002',
  ],
  ['seasoncards', firstOf('seasoncards'), 'level', '6', 'has an invalid level or showId'],
  ['cardBoxs', '1350001', 'dropProb', '46,30,16,8', 'card box 1350001: dropProb needs five weights'],
  ['guides', '210001', 'locations', 'Nowhere', 'guide 210001: unknown location or action "Nowhere"'],
  ['guides', '210003', 'next', '210002', 'guide 210002: comes again after itself, so the tutorial never ends'],
  ['battlePasss', secondOf('battlePasss'), 'bpPoint', '0', 'points must start at 0 and rise with each level'],
  [
    'propss',
    '1203410',
    'itemtype1',
    '9',
    'cardBattlePasss 1360010: bundle 1203410 contains a card of a certain rarity',
  ],
  ['propss', '231037', 'itemtype3', '1', 'sign-in day 1: bundle 231037 has more than 2 rewards'],
  ['gifts', '180161', 'props', '1250001', 'gifts 180161: sells a raffle ticket in bundle 1250001'],
  ['valentinePasss', '2190002', 'kelaoGift', '1250004', 'valentinePasss 2190002: sells a raffle ticket'],
  ['valentinePasss', '2190003', 'unlockDiamond', '1', 'valentinePasss 2190002: gives a raffle ticket, but levels'],
  ['shops', '1090041', 'items', '37', 'shops 1090041: sells a raffle ticket'],
  ['propss', '1246021', 'itemnum1', '80', 'that are not free are worth 80 energy, but cost ¥3'],
  ['gifts', '180493', 'actType', '1', 'gifts 180493: has no picture in art/goods.ts'],
  ['gifts', '180001', 'pagetitle', '1', 'gifts 180001: has no title "1" in art/storeAtlases.ts'],
  ['gifts', '180001', 'starday', '20.3.2027', 'gifts 180001: "20.3.2027" is no date such as 2027-3-20'],
  ['gifts', '180006', 'TriggeNum', '9', 'gifts 180006: is offered at level 9, too soon after gifts 180005'],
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
  ['weekCycleGifts', '2040001', 'iconImg', 'weekbike', 'weekCycleGifts 2040001 iconImg: no picture "weekbike"'],
  ['threeLevelGifts', '2080001', 'activityType', '99', 'needs the figure icon_three_99'],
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
  [
    'rankActivityGrades',
    '471007',
    'grade',
    '8',
    'rankActivityGrades grade: grade 7 needs exactly one row, but has none',
  ],
  ['propss', '1205003', 'item1', '17003', 'propss 1205003 item1: 17003 does not exist'],
  ['propss', '1205003', 'item1', '170004', 'hotsells 170003 props: players would pay for nothing'],
  [
    'newPlayerGifts',
    '1310000',
    'giftId',
    '',
    'newPlayerGifts 1310000: needs a price and a bundle for each price level',
  ],
  ['shops', '1090113', 'price', '', 'shops 1090113 price: the goods are free, so they need a limit'],
  ['shops', '1090113', 'itemsnum', '', 'shops 1090113 itemsnum: must be above 0'],
  ['shops', '1090113', 'moneyType', '', 'shops 1090113 moneyType: must be 2 (diamonds)'],
  ['midAtumBonuss', '1760001', 'bonus', '125601', 'midAtumBonuss 1760001 bonus: 125601 is no id of any table'],
  ['chefTasks', '311001', 'rewardItems', '162033', 'chefTasks 311001 rewardItems: 162033 is no id of any table'],
  ['dumplingBonuss', '2210105', 'dumplingNum', '', 'dumplingBonuss 2210105 dumplingNum: is empty. Write 0'],
  ['cardBoxs', '1350002', 'dropProb', '', 'cardBoxs 1350002 dropProb: is empty, but all other rows have a value'],
  ['chefTasks', '311001', 'rewardMagicnum', '-2', 'chefTasks 311001 rewardMagicnum: is -2, but no other row has a'],
])('reports a problem if %s %s has the %s "%s"', (table, id, column, cell, message) => {
  const problems = brokenRules({ ...whole, tables: changed(table, id, column, cell) });
  expect(problems.join('\n')).toContain(message);
});

test.each<readonly [id: number, change: Partial<Run>, message: string]>([
  [3701, { play: [7, 1] }, 'event 3701: ends before it starts (play)'],
  [3701, { type: 73 }, 'event 3701: the game has no event type 73'],
  [3701, { type: 27 }, 'event 3701: events.json has no description of type 27 (about)'],
  [2801, { params: ['s0002', 's002'] }, 'event 2801: param "s002" must be one of s0001'],
  [3001, { params: ['145001'] }, 'event 3001: param "145001" must be one of 1450001'],
  [5001, { params: ['1069001', ''] }, 'event 5001: param "" must be one of 1069001'],
])('reports a problem if event run %i has %j', (id, change, message) => {
  const run = runs.find((each) => each.id === id);
  const problems = new Set<string>();
  if (run) checkRun({ ...run, ...change }, inspect(world.tables, world.texts, problems));
  expect([...problems].join('\n')).toContain(message);
});

test('lists the events that have no run', () => {
  expect(typesWithoutRun(runs.filter(({ type }) => type !== 45))).toEqual([45]);
});

test.each<readonly [change: Partial<Letter>, message: string]>([
  [{ when: undefined }, 'mail thanks: is never sent, because it has no condition'],
  [{ when: { days: 7 } as Letter['when'] }, 'mail thanks: has the unknown condition days: 7'],
  [{ when: { event: 2699 } }, 'mail thanks: belongs to event 2699, which is not in events.json'],
  [{ id: 'welcome' }, 'mail welcome: another mail has this id, so players get only one of them'],
  [{ reward: '1202401' } as Partial<Letter>, 'mail thanks: has the unknown field "reward"'],
])('reports a problem if a mail has %j', (change, message) => {
  const problems = new Set<string>();
  const mails = letters.map((letter) => (letter.id === 'thanks' ? { ...letter, ...change } : letter));
  checkLetters(mails, inspect(world.tables, world.texts, problems));
  expect([...problems].join('\n')).toContain(message);
});

test.each([
  ['| `weight` |', '| |', 'gifts weight: needs a line in content/columns.md'],
  ['| `weight` |', '| `weights` |', 'gifts weights: does not exist, but content/columns.md explains it'],
])('reports a problem if columns.md has %s replaced by %s', (old, line, message) => {
  const problems: string[] = [];
  const report = (where: string, what: string) => void problems.push(`${where}: ${what}`);
  checkColumnsPage(readColumnsPage().replace(old, line), { report });
  expect(problems).toContain(message);
});

test('reports a pass whose minimum level has an unknown name', () => {
  const problems = new Set<string>();
  const pass = passes.ScratchPassCard as Pass;
  checkPass('ScratchPassCard', { ...pass, opensAt: 'scratchLevl' }, inspect(world.tables, world.texts, problems));
  expect([...problems]).toEqual(['pass ScratchPassCard: opensAt "scratchLevl" is no name of src/config/packNumber.ts']);
});

test.each([
  ['UI_savefail', undefined, 'no text for "UI_savefail"'],
  ['UI_savefail', 'Saved %s', '"UI_savefail" contains "%s", but only &0, &1 … are replaced'],
  ['pack_surprise', '至少 &0', '"pack_surprise" must contain &1, where the game shows a value'],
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
  ['id\tname\r\n1\tone\r\n2\ttwo\r', ['t: contains a quotation mark or a carriage return']],
  ['id\tid\n1\t2', ['t: two columns have the same name']],
  ['\ufeffid\tname\n1\tone', ['t: starts with a byte order mark. Save the file as UTF-8 without BOM']],
  ['id\tname\tnumbers\n1\t请坐，喝茶\t2，3', ['t 1 numbers: contains the full-width character "，"']],
])('checks the format of the table file %j', (file, messages) => {
  const told: string[] = [];
  checkFiles(new Map([['t', file]]), { report: (where, what) => told.push(`${where}: ${what}`) });
  expect(told).toEqual(messages);
});
