import { groupBy } from '#framework/lists';
import { list, number } from '../../loadTables';
import { goodsOf } from '../bundles';
import type { Inspection } from '../Inspection';
import type { Making } from '../making';

/** Number of items that a shelf shows. If it has more, the game chooses among them. */
const SHOWN = 6;

export function checkShelves({ rows, bad }: Inspection, { seeds }: Making): void {
  for (const [type, shelf] of groupBy(rows('shops'), (row) => row.type)) {
    if (shelf.length <= SHOWN) continue;
    const forAll = shelf.filter(
      ({ first, unlockitems }) => first === '0' && list(unlockitems).every((id) => seeds.includes(id)),
    );
    if (!shelf.some(({ first }) => first !== '0') || forAll.length < SHOWN - 1)
      bad(`shops of type ${type}`, 'more than six goods need one that comes first and five that everybody may buy');
    if (new Set(shelf.map(({ RefreshTime }) => RefreshTime)).size > 1)
      bad(`shops of type ${type}`, 'a shelf that draws its goods must be refreshed as a whole');
  }
}

/** `type` of packs that are offered only once. */
const ONCE = '2';
/** Minutes in a day. */
const DAY = 1440;
/**
 * Triggers whose packs have an entrance beside the room, and the maximum number of seconds for which the entrance does
 * not react after the window was closed.
 */
const HAVE_ENTRANCE = ['1', '3', '4', '7'];
const MOST_PAUSE = 600;
/** Number of other packs in the window, and maximum number of items in the small daily pack. */
const SMALL = { beside: 3, goods: 2 };

export function checkPacks({ rows, row, bad, has }: Inspection): void {
  for (const { id, type, Triggertype, TriggeNum, countdown, winTime } of rows('gifts')) {
    const where = `gifts ${id}`;
    const triggers = list(Triggertype);
    if (!triggers.length || triggers.length !== list(TriggeNum).length)
      bad(where, 'write the trigger 0 for a pack that is always on offer, and one threshold for each trigger');
    if (type === ONCE && number(countdown) && number(countdown) < DAY)
      bad(where, 'never comes back, so it must stay for a day at least');
    if (triggers.some((each) => HAVE_ENTRANCE.includes(each)) && number(winTime) > MOST_PAUSE)
      bad(where, `its entrance would be dead for ${winTime} seconds after a look (winTime)`);
  }
  for (const { id, pid } of rows('threeLevelGifts')) {
    const where = `threeLevelGifts ${id}`;
    const [first, ...others] = list(pid).map((pack) => row('gifts', pack));
    if ([first, ...others].includes(undefined)) bad(where, 'names packs that do not exist');
    if (others.length === SMALL.beside && goodsOf(row('propss', first?.props)).length > SMALL.goods)
      bad(where, 'the small pack of the day has room for two goods');
  }
  for (const { id, weekCycleGiftId } of rows('payTags'))
    if (!has('weekCycleGifts', weekCycleGiftId)) bad(`payTags ${id}`, `no week gift ${weekCycleGiftId}`);
}

export function checkPiggyBank({ rows, bad }: Inspection): void {
  rows('banks').forEach((row, i) => {
    const [least, most] = [number(row.buyScore), number(row.limitScore)];
    if (number(row.level) !== i + 1) bad(`banks ${row.id}`, 'levels must follow each other');
    if (!(least > 0 && most > least && number(row.rate) > 0))
      bad(`banks ${row.id}`, 'needs 0 < buyScore < limitScore, rate > 0');
  });
}
