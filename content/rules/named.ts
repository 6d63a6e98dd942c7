import { ItemType } from '#board/items/ItemDefine';
import { energyPrices, type PackName, packs } from '#config/packNumber';
import { is, list } from '../loadTables';
import type { Code } from './code';
import type { Inspection } from './Inspection';

/** Ids of items that must exist, with the type that they must have. */
const ITEMS: readonly (readonly [ItemType, readonly number[]])[] = [
  [ItemType.Merge, [10001, 10004, 10055, 1620074]],
  [ItemType.TapProduce, [10241, 1620033, 1620051, 1620052, 1620082]],
  [ItemType.Resource, [10215, 10216, 10217, 10218, 10219, 10220, 10221, 10222, 10223, 10224, 10225, 10234]],
  [ItemType.Resource, [10260, 10265, 10266, 1620076, 1620086]],
  [ItemType.LegacyDisappearProduce, [10281]],
  [ItemType.CustomBox, [10249]],
  [ItemType.MainCardBox, [10245]],
  [ItemType.MatchCardBox, [10248, 10290]],
  [ItemType.Collect, [10280]],
  [ItemType.Consume, [10291]],
  [ItemType.ActivityResource, [10325]],
];
/**
 * Id of an item line that must not exist. If it did, accepting a commission would cancel the side orders that need
 * items of this line.
 */
const UNUSED_LINE = '20008';
/** Ids that appear in the code, but are allowed to be missing in the tables. */
const OPTIONAL_IDS = [UNUSED_LINE, '210096', '180014', '180015', '180019'];
/** Ids of tutorial rows that must exist. */
const GUIDES = [210049, 210050, 210051, 210065, 220012, 220013, 220014, 220027, 220037, 220038, 220052, 220088].map(
  String,
);
const THEME_ID = '1560003';
/** Rows of "packs" that must exist. */
const NUMBERS: readonly PackName[] = [
  'eventLevel',
  'videoUnlockPrice',
  'videoSpeedup',
  'minutesPerDiamond',
  'smallOrderPause',
  'storeLevel',
  'newItemDiamonds',
  'newBuildingDiamonds',
  'videosADay',
  'afterFirstSteps',
  'blastChance',
  'bookLevel',
  'noticeLevel',
  'bubbleOrderChance',
  'freeBubbles',
  'maxMainOrders',
  'mainRound1',
  'mainRound2',
  'mainRound3',
  'mainRound4',
  'mainRound5',
  'mainRound6',
  'startingDiamonds',
  'stoneExchanges',
  'roomShareDiamonds',
  'firstShareTime',
  'secondShareTime',
  'videoCardLevel',
  'videoCardPause',
  'videoCardsADay',
  'pagePacksADay',
  'bubbleForLarger',
  'bubbleForNext',
  'bubbleForLevel',
  'bubbleForLine',
  'bubbleForTwin',
  'smartOrderPause',
  'remindersADay',
  'newcomerAfterOnline',
  'newcomerBelowLevel',
  'cardLevel',
  'cardOrdersBetween',
  'cardOrders',
  'cardOrderLife',
  'mainCardVideoPause',
  'mainRound7',
  'cardGiftsADay',
  'cardMarketDays',
  'colouredButterflyLife',
  'cupLevel',
  'cardsTakenADay',
  'returningAfterDays',
  'returningLevel',
  'sellProducersAbove',
  'gamePacksADay',
  'videoBoxDelay',
  'videoBoxLevel',
  'videoBoxPause',
  'videoBoxEnergy',
  'doubleBetLevel',
  'naughtyBalloonLife',
  'eventPacksADay',
  'leagueLevel',
  'workshopStarsPerPoint',
  'workshopCardStarsPerPoint',
  'diceStarsPerPoint',
  'diceCardStarsPerPoint',
  'chefLevel',
  'chefStarsPerPoint',
  'chefFreeBubbles',
  'chefHintAfter',
  'dramaEnergy',
  'luckyCatFreeMinutes',
  'luckyCatPaidMinutes',
  'luckyCatOffersAfter',
  'luckyCatOffersADay',
  'beansPerStar',
  'beansPerCardStar',
  'beansPerCupStar',
  'heartsPerStar',
  'heartsPerCardStar',
  'sandClockLevel',
];

/** Reports rows that the code uses, but that are missing or have the wrong type. */
export function checkNamed({ ids }: Code, { tables, items, report, has, row }: Inspection): void {
  const all = new Set(Object.values(tables).flatMap((rows) => rows.map(({ id }) => id)));
  const families = new Set([...all].map(idPattern));
  for (const [id, file] of ids)
    if (families.has(idPattern(id)) && !all.has(id) && !OPTIONAL_IDS.includes(id))
      report(`row ${id}`, `is missing, but ${file} uses it`);
  for (const [type, wanted] of ITEMS)
    for (const id of wanted)
      if (!is(items.get(String(id))?.isCreator, type)) report(`item ${id}`, `must exist with type ${type}`);
  for (const id of GUIDES) if (!has('guides', id)) report('guides', `row ${id} is missing`);
  if (!has('boardThemes', THEME_ID)) report('boardThemes', `row ${THEME_ID} is missing`);
  for (const id of [...NUMBERS.map((name) => packs[name][0]), ...energyPrices.board])
    if (!has('packs', id)) report('packs', `row ${id} is missing`);
  for (const id of list(row('packArrays', '9990041')?.unlockprice))
    if (!has('mergelines', id)) report('packArrays 9990041', `no line ${id}`);
  if (has('mergelines', UNUSED_LINE))
    report(`line ${UNUSED_LINE}`, 'must not exist, because accepting a commission removes its side orders');
  if (!items.get('10055')?.bubbleItems) report('item 10055', 'needs bubbleItems');
}

/**
 * Returns the length and the first digits of an id. They distinguish ids from other numbers in strings, such as
 * colours.
 */
const idPattern = (id: string): string => `${id.length} ${id.slice(0, id.length > 5 ? 3 : 2)}`;
