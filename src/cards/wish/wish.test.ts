/*
 * Tests the wish feature: sorting and selecting spare cards, clearing the wished card, refreshing
 * the list of wishes, and storing past wishes. Before each test, a new event with an open season
 * fills the shared variables. The tests then change the copy counts of real card objects and check
 * what the code under test makes of them.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import areaParts from '#content/prefabs/remote/-card/divination/cardselect/prefab/area';
import panel from '#content/prefabs/remote/-card/divination/cardselect/prefab/card_select_view';
import { Label } from '#engine/components/Label';
import { PrefUtils } from '#framework/host/PrefUtils';
import '#framework/views/ViewAnimators';
import { CardController } from '../CardController';
import { CardState } from '../CardDefine';
import type { CardData } from '../records/CardData';
import { openSeason } from '../testing/openSeason';
import '../UserCardDataModel';
import { CardSelectViewController } from './CardSelectViewController';
import './CardSelectView';
import { MatChoice } from './mats/MatChoice';
import { findSpareCards, MatSortType, sortSpares } from './mats/spareCards';
import { addWish, readWish } from './wishRecords';

const PREFAB_FOLDER = 'remote/-card/divination/cardselect/prefab';
let event: OpenEvent<CardController>;
let cards: CardController;
let main: readonly CardData[];
let season: readonly CardData[];

/**
 * Changes the card itself and returns it. A missing card fails the test here instead of causing a
 * less clear error later.
 */
const addCopies = (card: CardData | undefined, count: number): CardData => {
  const known = card ?? expect.fail();
  known.addCount(count);
  return known;
};

beforeEach(() => {
  event = openEvent(CardController);
  cards = event.rules;
  openSeason(event, 's0002');
  // Keeps only cards that `findSpareCards` would not drop for an invalid box.
  main = cards.getMainGroupDatas().flatMap(({ cardDatas }) => cardDatas.filter((card) => card.belongBoxValid()));
  // Has to come after `openSeason`, because it reads the current season.
  season = cards.curMatchData?.groupDatas.flatMap(({ cardDatas }) => cardDatas) ?? [];
});

describe('spare cards', () => {
  const ids = (type: MatSortType, hasSeason = true) =>
    sortSpares(findSpareCards(cards.userCardData, hasSeason), type).map(({ id }) => id);

  it('exclude one copy of each card, and can be sorted and filtered', () => {
    // With 2, 4 and 3 copies, the cards have 1, 3 and 2 spares.
    const [a, b, c] = [addCopies(main[0], 2), addCopies(main[1], 4), addCopies(season[0], 3)];
    // One copy leaves no spare, so this card must be absent from the lists below.
    addCopies(main[2], 1);
    // The expected default order relies on equal levels: only then does the higher count put `b`
    // before `a`.
    expect([a.level, b.level]).toEqual([1, 1]);
    expect(ids(MatSortType.DEFAULT)).toEqual([b.id, a.id, c.id]);
    expect(ids(MatSortType.NUMDOWNUP)).toEqual([a.id, c.id, b.id]);
    expect(ids(MatSortType.NUMUPDOWN)).toEqual([b.id, c.id, a.id]);
    expect(ids(MatSortType.MAINFIRST)).toEqual([b.id, a.id]);
    expect(ids(MatSortType.MATCHFIRST)).toEqual([c.id]);
    // Without a season, the season's card is left out although it has spares.
    expect(ids(MatSortType.DEFAULT, false)).toEqual([b.id, a.id]);
    // Spare cards of a settled season can't be used.
    cards.getMatchData(c.matchId)?.setSettled();
    expect(ids(MatSortType.MATCHFIRST)).toEqual([]);
  });

  it('can be selected once for each spare copy, and are deselected when they are given away', () => {
    const [one, many] = [addCopies(main[0], 2), addCopies(main[1], 4)];
    const choice = new MatChoice();
    // `one` has a single spare, so its second selection is refused. Two copies of `many` then fill
    // the last slots, and the third finds no slot although a spare is left.
    expect([one, one, many, many, many].map((card) => choice.choose(card))).toEqual([
      undefined,
      'no_leftCard',
      undefined,
      undefined,
      'no_container',
    ]);
    // Emptying the middle slot leaves a gap in `slots`, while `selectedMats` closes up.
    choice.clear(1);
    expect([choice.selectedMats, choice.slots]).toEqual([
      [one, many],
      [one, undefined, many],
    ]);
    choice.choose(many);
    // Leaves one spare of `many` while two are selected, so `update` keeps one of them and the
    // choice is no longer complete.
    many.count = 2;
    choice.update([one, many]);
    expect([choice.selectedMats, choice.isComplete]).toEqual([[one, many], false]);
  });
});

describe('the card that is wished for', () => {
  it.each<[string, (card: CardData) => unknown]>([
    ['was received', (card) => addCopies(card, 1)],
    ['was received and its energy was claimed', (card) => Object.assign(card, { state: CardState.REWARD })],
    ['belongs to a season that is over', () => openSeason(event, 's0003')],
  ])('is cleared if it %s', (_name, change) => {
    const targets = event.stage.controller(CardSelectViewController);
    const [wished] = season;
    targets.localWishCard = wished?.id ?? '';
    // Makes sure that the wish was really set, so that the empty values below come from `change`.
    expect(targets.wishedCard).toBe(wished);
    change(wished ?? expect.fail());
    expect([targets.localWishCard, PrefUtils.getString('local_wish_card')]).toEqual(['', '']);
  });
});

it('removes a card from the list of wishes if the player has received it since the list was last open', async () => {
  const { stage } = event;
  // Taking `card_area_view` out and adding it again below registers it after the other pieces. The
  // panel comes last.
  const { card_area_view, ...pieces } = areaParts;
  for (const [name, draft] of Object.entries({ ...pieces, card_area_view, card_select_view: panel })) {
    stage.prefab(`${PREFAB_FOLDER}/${name}`, draft);
  }
  const targets = stage.controller(CardSelectViewController);
  const openAndReadFirstName = async () => {
    // Awaited only after `hideView`, because the name must be read while the view is open. The
    // `catch` turns a rejection into `undefined`.
    const closed = targets.trySelectTargetCard().catch(() => undefined);
    await stage.seconds(1);
    const [first] =
      targets
        .getView()
        ?.node?.getComponentsInChildren(Label)
        .filter(({ node }) => node.name === 'name') ?? [];
    targets.hideView();
    await stage.seconds(1);
    await closed;
    return first?.text;
  };
  const before = await openAndReadFirstName();
  // Opening again without a change must give the same name, so the difference below can be put
  // down to the added copy.
  expect(await openAndReadFirstName()).toBe(before);
  addCopies(season[0], 1);
  expect(await openAndReadFirstName()).not.toBe(before);
});

it('stores the last thirty wishes, with the newest at the end', () => {
  const wish = { materials: ['1', '2', '2'], isGranted: false, cardId: '7', time: 1_700_000_000 };
  let records: string[] = [];
  // Adds 31 wishes with the times 0 to 30. The limit is 30, so the one with time 0 drops out.
  for (let time = 0; time < 31; time++) records = addWish(records, { ...wish, time });
  expect([records.length, records[0], records.at(-1)]).toEqual([30, '1-2-2-0-7-1', '1-2-2-0-7-30']);
  expect(readWish('1-2-2-0-7-1700000000')).toEqual(wish);
});
