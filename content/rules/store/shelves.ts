import { ActivityType } from '#activity/ActivityType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { groupBy } from '#framework/utils/lists';
import { flatPictures } from '../../art/flatEntrances';
import { packs } from '../../art/goods';
import { storeAtlases, TITLES } from '../../art/storeAtlases';
import { is, list, number } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';
import type { Making } from '../making';

/** Maximum number of goods that a shelf sells at the same time. */
const VISIBLE_GOODS = 6;

export function checkShelves({ rows, report }: Inspection, { seeds }: Making): void {
  for (const { id, itemsnum, moneyType, price, limitNum } of rows('shops')) {
    const { Diamond, Coin, Money, Video } = ResourceType;
    if (!is(moneyType, Diamond, Coin, Money, Video))
      report(`shops ${id} moneyType`, 'must be 2 (diamonds), 3 (coins), 5 (money) or 6 (a video)');
    if (!(number(itemsnum) > 0)) report(`shops ${id} itemsnum`, 'must be above 0');
    if (!is(moneyType, Video) && !(number(price) > 0) && !(number(limitNum) > 0))
      report(`shops ${id} price`, 'the goods are free, so they need a limit (limitNum)');
  }
  for (const [type, shelf] of groupBy(rows('shops'), (row) => row.type)) {
    if (shelf.length <= VISIBLE_GOODS) continue;
    const forAll = shelf.filter(
      ({ first, unlockitems }) => first === '0' && list(unlockitems).every((id) => seeds.includes(id)),
    );
    if (!shelf.some(({ first }) => first !== '0') || forAll.length < VISIBLE_GOODS - 1)
      report(
        `shops of type ${type}`,
        'a shelf with more than six goods needs one that comes first, and five without a condition',
      );
    if (new Set(shelf.map(({ RefreshTime }) => RefreshTime)).size > 1)
      report(`shops of type ${type}`, 'all goods of a shelf with more than six goods need the same RefreshTime');
  }
}

/** `type` of packs that are offered only once. */
const OFFERED_ONCE = '2';
const DAY_MINUTES = 1440;
/** Values of `Triggertype` for packs that have an entrance beside the room. */
const ENTRANCE_TRIGGERS = ['1', '3', '4', '7'];
const MAX_PAUSE_SECONDS = 600;
/** `Triggertype` of packs that are offered at a new player level. */
const LEVEL_TRIGGER = '1';
/** Minimum difference between the levels of two such packs. */
const LEVELS_PER_PACK = 4;
/** The small daily pack: `beside` is the number of other packs beside it, `goods` the maximum number of its rewards. */
const DAILY_PACK = { beside: 3, goods: 2 };

export function checkPacks({ rows, row, report, has }: Inspection): void {
  for (const { id, type, Triggertype, TriggeNum, countdown, winTime, actType, pagetitle } of rows('gifts')) {
    const where = `gifts ${id}`;
    if (is(actType, ActivityType.Common)) {
      if (!packs[id]) report(where, 'has no picture in art/goods.ts');
      if (!(pagetitle in storeAtlases[TITLES].frames))
        report(where, `has no title "${pagetitle}" in art/storeAtlases.ts`);
    }
    const triggers = list(Triggertype);
    if (!triggers.length || triggers.length !== list(TriggeNum).length)
      report(where, 'needs one threshold (TriggeNum) for each trigger, and the trigger 0 if it is always offered');
    if (type === OFFERED_ONCE && number(countdown) && number(countdown) < DAY_MINUTES)
      report(where, 'is offered only once, so it must stay for at least a day');
    if (triggers.some((each) => ENTRANCE_TRIGGERS.includes(each)) && number(winTime) > MAX_PAUSE_SECONDS)
      report(where, `its entrance would not react for ${winTime} seconds after the pack was offered (winTime)`);
  }
  const byLevel = rows('gifts')
    .filter(({ Triggertype }) => Triggertype === LEVEL_TRIGGER)
    .sort((a, b) => number(a.TriggeNum) - number(b.TriggeNum));
  byLevel.forEach(({ id, TriggeNum }, i) => {
    const before = byLevel[i - 1];
    if (before && number(TriggeNum) - number(before.TriggeNum) < LEVELS_PER_PACK)
      report(
        `gifts ${id}`,
        `is offered at level ${TriggeNum}, too soon after gifts ${before.id}. Only one is offered at a time, so leave ${LEVELS_PER_PACK} levels between them (TriggeNum)`,
      );
  });
  for (const { id, pid, activityType } of rows('threeLevelGifts')) {
    const where = `threeLevelGifts ${id}`;
    const figure = `icon_three_${activityType}`;
    if (!(figure in flatPictures)) report(where, `its entrance needs the figure ${figure} in anim/figures.mjs`);
    const [first, ...others] = list(pid).map((pack) => row('gifts', pack));
    if ([first, ...others].includes(undefined)) report(where, 'lists packs that do not exist');
    if (others.length === DAILY_PACK.beside && goodsOf(row('propss', first?.props)).length > DAILY_PACK.goods)
      report(where, 'the small daily pack can show only two rewards');
  }
  for (const { id, iconImg } of rows('weekCycleGifts'))
    if (!(iconImg in flatPictures))
      report(`weekCycleGifts ${id} iconImg`, `no picture "${iconImg}" in art/flatEntrances.ts`);
  for (const { id, weekCycleGiftId } of rows('payTags'))
    if (!has('weekCycleGifts', weekCycleGiftId)) report(`payTags ${id}`, `no week gift ${weekCycleGiftId}`);
}

export function checkPiggyBank({ rows, report }: Inspection): void {
  rows('banks').forEach((row, i) => {
    const [least, most] = [number(row.buyScore), number(row.limitScore)];
    if (number(row.level) !== i + 1) report(`banks ${row.id}`, 'levels must follow each other');
    if (!(least > 0 && most > least && number(row.rate) > 0))
      report(`banks ${row.id}`, 'needs 0 < buyScore < limitScore, rate > 0');
  });
}
