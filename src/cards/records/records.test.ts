/*
 * Tests how the cards are loaded from a save, written back and valued in diamonds, using the
 * tables in content/tables. Each test builds a saved message, loads it into a new
 * UserCardDataModel and checks the groups or the text that they write. In that text, each card has
 * one digit for its state and, after the bar, its number of copies.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { ClientConfigManager } from '#config/ClientConfigManager';
import { make } from '#schema/codec';
import { type CardGroupData as SavedGroup, UserCardDataSchema } from '#schema/pb';
import { readConfig } from '#tools/schema/packConfig';
import { CardState } from '../CardDefine';
import { UserCardDataModel } from '../UserCardDataModel';

const { LOCKED, UNLOCK, REWARD } = CardState;
/** Group ids from the tables: two permanent groups with six cards, and one of a season with nine. */
const [FIRST_MAIN_GROUP, SECOND_MAIN_GROUP, SEASON_GROUP] = ['1310001', '1310002', '1310201'];

// Cards look up their level in the tables when they are constructed, so the tables must be in
// place before load() creates a model.
beforeEach(() => ClientConfigManager.override(readConfig(['content/tables'])));

const main = (...cardGroupDatas: Partial<SavedGroup>[]) => ({ mainDatas: [{ matchId: '1', cardGroupDatas }] });
const load = (saved: object) => new UserCardDataModel().deserialization(make(UserCardDataSchema, saved));
const group = (save: UserCardDataModel, id: string) => save.groupDataMap.get(id) ?? expect.fail(`no group ${id}`);
const textOf = (save: UserCardDataModel, id: string) => group(save, id).serialization().data;

describe('a saved group', () => {
  // In the second row, the claimed group reward adds 5 to each digit: 7 is 5 + 2 for a card whose
  // energy was claimed, and 6 is 5 + 1 for an unlocked card.
  it.each([
    ['210000|1,3,0,0,0,0', UNLOCK, [REWARD, UNLOCK, LOCKED, LOCKED, LOCKED, LOCKED]],
    ['766666|1,2,1,1,1,1', REWARD, [REWARD, UNLOCK, UNLOCK, UNLOCK, UNLOCK, UNLOCK]],
  ])('is saved again as it was loaded: "%s"', (data, state, states) => {
    const save = load(main({ groupId: FIRST_MAIN_GROUP, data }));
    expect(group(save, FIRST_MAIN_GROUP).state).toBe(state);
    expect(group(save, FIRST_MAIN_GROUP).cardDatas.map((card) => card.state)).toEqual(states);
    expect(textOf(save, FIRST_MAIN_GROUP)).toBe(data);
  });

  it('stays rewarded if the tables get new cards, which are not owned', () => {
    const save = load(main({ groupId: FIRST_MAIN_GROUP, data: '7666|1,2,1,1' }));
    const { state, cardDatas } = group(save, FIRST_MAIN_GROUP);
    expect([state, cardDatas[4]?.state, cardDatas[4]?.count]).toEqual([REWARD, LOCKED, 0]);
    // The two cards missing in the text are read as state 0 with 0 copies and written as 0 + 5,
    // which turns 7666 into 766655. Loading that text and writing it again must change nothing
    // more.
    expect(
      textOf(load(main({ groupId: FIRST_MAIN_GROUP, data: textOf(save, FIRST_MAIN_GROUP) ?? '' })), FIRST_MAIN_GROUP),
    ).toBe('766655|1,2,1,1,0,0');
    expect(group(save, FIRST_MAIN_GROUP).canReward()).toBe(false);
  });

  it('is found by its id, or by its index in saves without ids', () => {
    const data = '100000|1,0,0,0,0,0';
    expect(textOf(load(main({ groupId: SECOND_MAIN_GROUP, data })), SECOND_MAIN_GROUP)).toBe(data);
    // The saved entry is at index 0, the place of the first group, but it has the id of another
    // group. The index must not count then, so the first group stays empty.
    expect(textOf(load(main({ groupId: SECOND_MAIN_GROUP, data })), FIRST_MAIN_GROUP)).toBe('');
    // The empty entry in front moves the text to index 1, the place of the second group.
    expect(textOf(load(main({}, { data })), SECOND_MAIN_GROUP)).toBe(data);
  });

  it('without cards is closed in a permanent album and open in a season', () => {
    const save = load({ matchDatas: [{ matchId: 's0002' }] });
    expect([group(save, FIRST_MAIN_GROUP).state, group(save, SEASON_GROUP).state]).toEqual([LOCKED, UNLOCK]);
    // Opening a permanent group isn't saved while it has no cards: it writes the same empty text
    // as a closed group, and loading that text closes it again.
    group(save, FIRST_MAIN_GROUP).setUnlock();
    expect([textOf(save, FIRST_MAIN_GROUP), textOf(save, SEASON_GROUP)]).toEqual(['', '']);
  });
});

describe('the cards in the save', () => {
  it('contains all permanent albums, and only the seasons that were played', () => {
    const save = load({ matchDatas: [{ matchId: 's0001', isSettle: true }, { matchId: 's0002' }] });
    const { mainDatas, matchDatas } = save.serialization();
    expect(mainDatas.map(({ matchId }) => matchId)).toEqual(['1', '2']);
    // The input doesn't set hadJoin, so an entry in the save is enough for a season to count as
    // joined.
    expect(matchDatas.map(({ matchId, hadJoin }) => [matchId, hadJoin])).toEqual([
      ['s0001', true],
      ['s0002', true],
    ]);
    save.cleanCardMatchDatas(['s0001', 's0002']);
    expect(save.serialization().matchDatas).toEqual([]);
  });

  it("takes albums and luck from the server's save, but not the values that only the game counts", () => {
    const save = load({
      hadGuide: true,
      shareNumber: 2,
      luckNum: 3,
      ...main({ groupId: FIRST_MAIN_GROUP, data: '100000|1' }),
    });
    const card = save.cardDataMap.get('1300101');
    // This message leaves out hadGuide and shareNumber, so copying all its fields would reset them
    // to false and 0.
    save.override(make(UserCardDataSchema, { luckNum: 9, ...main({ groupId: FIRST_MAIN_GROUP, data: '100000|4' }) }));
    expect([save.hadGuide, save.shareNumber, save.luckNumber]).toEqual([true, 2, 9]);
    // The card must be the same object with a new count, or code that holds it from before would
    // keep showing the old one.
    expect(save.cardDataMap.get('1300101')).toBe(card);
    expect(card?.count).toBe(4);
    // Adding the cards again instead of reusing them would give twelve.
    expect(group(save, FIRST_MAIN_GROUP).cardDatas).toHaveLength(6);
  });
});

it('pays for all copies in an incomplete group, and only for spare copies in a complete one', () => {
  const save = load({ matchDatas: [{ matchId: 's0002', cardGroupDatas: [{ groupId: SEASON_GROUP, data: '1|2' }] }] });
  const season = group(save, SEASON_GROUP);
  const first = season.cardDatas[0] ?? expect.fail();
  expect(season.countRedundantCardSalePrice()).toBe(2 * first.salePrice);
  // One copy of each of the other eight cards completes the group. The first copy of each card is
  // then unpaid, which leaves 2 - 1 = 1 copy of the first card and 1 - 1 = 0 of the others.
  for (const card of season.cardDatas) if (card !== first) card.addCount();
  expect(season.countRedundantCardSalePrice()).toBe(first.salePrice);
});
