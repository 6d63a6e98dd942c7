/*
 * Tests the way of a gift from the list and the enlarged card to the link that a friend opens.
 * Each test starts with a newly opened event, and spies replace the requests, so the answer of the
 * server is chosen per test. Windows move on with `stage.seconds`, while the pauses between claims
 * follow the clock of `TickManager`. Texts shown to the player are collected in `toasts` and
 * compared by key.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { node } from '#engine/prefab/builder';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import '#framework/views/ViewAnimators';
import { openedLinks } from '#platform/openedLinks';
import { PlatformManager } from '#platform/PlatformManager';
import { WebPlatform } from '#platform/WebPlatform';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import { type CardExchangeRecord, CardExchangeRecordSchema, EnJigsawExchangeType as List } from '#schema/pb';
import { CommonViewController } from '#shell/prompt/CommonViewController';
import { CardController } from '../CardController';
import { CardData } from '../records/CardData';
import { openSeason } from '../testing/openSeason';
import '../UserCardDataModel';
import { CardGiveController } from './CardGiveController';
import { ChangeListViewController } from './ChangeListViewController';
import { GetCardViewController } from './GetCardViewController';
import './GetCardView';
import './GiveCardView';
import { GiveCardViewController } from './GiveCardViewController';

const GIVEN = List.JIGSAW_EXCHANGE_GIVE;
/** Id of a card from a permanent album. */
const CARD = '1300101';

let event: OpenEvent<CardController>;
let gifts: CardGiveController;
let lists: ChangeListViewController;
let toasts: string[];

/**
 * The part after "|" is the event id. "0" means a permanent album, so these gifts never depend on
 * a running event. An empty `uid` means that nobody has accepted the gift.
 */
const gift = (id: number, uid = '', cardId = CARD): CardExchangeRecord =>
  make(CardExchangeRecordSchema, { recordId: `${id}|0`, cardId, uid });
/**
 * Pass `undefined` to simulate a failed request, and an empty array for a list without gifts.
 */
const mockList = (list: readonly CardExchangeRecord[] | undefined) =>
  vi.spyOn(lists, 'requestCardRecordDatas').mockResolvedValue(list);

beforeEach(() => {
  event = openEvent(CardController);
  gifts = event.stage.controller(CardGiveController);
  lists = event.stage.controller(ChangeListViewController);
  toasts = [];
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((text) => void toasts.push(text));
});

describe('the list of gifts', () => {
  it('lists gifts that can be shared again first, and accepted ones last', async () => {
    // Gift 1 is accepted and gets sort key 2. Gift 2 has an unknown card, so it is not available
    // and gets 1. Gifts 3 and 4 get 0 and keep their order, because `sort` is stable. This gives
    // 3, 4, 2, 1.
    mockList([gift(1, 'friend'), gift(2, '', 'a card that is gone'), gift(3), gift(4)]);
    await lists.updateList(GIVEN);
    expect(lists.getListByType(GIVEN).map(({ recordId }) => recordId)).toEqual(['3|0', '4|0', '2|0', '1|0']);
  });

  it('is requested again after a gift, and kept if the request fails', async () => {
    const asked = mockList([gift(1)]);
    await lists.updateList(GIVEN);
    await lists.updateList(GIVEN);
    // The second update made no request, because no gift was given in between.
    expect(asked).toHaveBeenCalledTimes(1);
    // Marks the loaded list as outdated. The flag must still be true after the failed request,
    // otherwise the next update would keep showing the old list without asking again.
    gifts.onGiveSuccess = true;
    asked.mockResolvedValue(undefined);
    expect(await lists.updateList(GIVEN)).toBe(false);
    expect([lists.getListByType(GIVEN).length, gifts.onGiveSuccess]).toEqual([1, true]);
    // If the list can't be loaded, giving does not go on, and the player sees one toast in total
    // for both failed attempts.
    expect([await lists.getListFullTips(), toasts]).toEqual([false, ['UI_wlyc']]);
  });

  it.each([
    ['confirms', 'redBtnCall', true],
    ['refuses', 'greenBtnCall', false],
    ['closes the prompt', 'closeCall', false],
  ] as const)('asks before a gift removes another one from the list: the player %s', async (_what, button, goesOn) => {
    // With 50 gifts the list is full, so one more would push another one out.
    mockList(Array.from({ length: 50 }, (_, i) => gift(i)));
    const prompt = event.stage.controller(CommonViewController);
    // Presses the button at once instead of opening the prompt. Only confirming may lead to
    // `true`; closing the prompt counts as a refusal.
    vi.spyOn(prompt, 'showView').mockImplementation((options) => options[button]?.());
    expect(await lists.getListFullTips()).toBe(goesOn);
  });
});

it('allows giving away spare cards, except those of a past season', () => {
  // Makes every card a spare one, so that the season alone decides the result.
  vi.spyOn(CardData.prototype, 'canGive', 'get').mockReturnValue(true);
  const { rules } = event;
  openSeason(event, 's0002');
  const first = (season: string) => rules.getMatchData(season)?.groupDatas[0]?.cardDatas[0] ?? expect.fail();
  const main = rules.getCardData(CARD) ?? expect.fail();
  // The permanent card and the card of the open season `s0002` can be given, the one of the past
  // season `s0001` can't.
  expect([main, first('s0002'), first('s0001')].map((card) => rules.canGive(card))).toEqual([true, true, false]);
});

it('gives away one card for a double tap, and another one for a later tap', async () => {
  const { stage, rules } = event;
  PlatformManager.instance.platform = new WebPlatform();
  rules.getCardData(CARD)?.addCount(3);
  vi.spyOn(CardData.prototype, 'isLocked').mockReturnValue(false);
  mockList([]);
  const give = vi.spyOn(gifts, 'giveCards').mockResolvedValue({ success: true, recordId: '1|0' });
  const window = stage.controller(GiveCardViewController);
  window.showCard(rules.getCardData(CARD) ?? expect.fail(), { x: 375, y: 667 }, () => {});
  await stage.seconds(2);
  const place = window.getView()?.getNodeWithName('give_btn')?.worldPosition ?? expect.fail('no button');
  // Each row holds the seconds to wait after a tap and the total number of gifts expected by then.
  // The taps come at 0, 0.3 and 1.3 seconds: the second is ignored as part of a double tap, the
  // third gives another card.
  for (const [pause, given] of [
    [0.3, 1],
    [1, 1],
    [1, 2],
  ] as const) {
    stage.tap(place);
    await stage.seconds(pause);
    expect(give).toHaveBeenCalledTimes(given);
  }
});

// Two copies show both the text and the button. With a single copy the text is hidden, and the
// button stays only if an earlier gift was not shared yet.
it.each([
  [2, false, [true, true]],
  [1, true, [false, true]],
  [1, false, [false, false]],
])('with %i copies and an unshared gift (%s), shows the text about spare copies and the button: %j', async (...row) => {
  const [copies, hasGift, shown] = row;
  const { stage, rules } = event;
  PlatformManager.instance.platform = new WebPlatform();
  const card = rules.getCardData(CARD) ?? expect.fail();
  card.addCount(copies);
  vi.spyOn(CardData.prototype, 'isLocked').mockReturnValue(false);
  vi.spyOn(gifts.sender, 'mayHaveUnshared').mockReturnValue(hasGift);
  const window = stage.controller(GiveCardViewController);
  window.showCard(card, { x: 375, y: 667 }, () => {});
  await stage.seconds(2);
  const isShown = (name: string) => window.getView()?.getNodeWithName(name)?.active;
  expect(['tips_label', 'give_btn'].map(isShown)).toEqual(shown);
});

describe('a link', () => {
  // Adds the link as if the player had opened it, then handles it. The returned promise stays
  // pending while the window of the received card is open.
  const openLink = (recordId: string, cardId = CARD) => {
    openedLinks.add({ recordId, activity: 'card', cardId });
    return gifts.onReceiveCards(true);
  };

  it('shows its card after the window of the previous card was closed', async () => {
    const view = event.stage.controller(GetCardViewController);
    event.stage.prefab('remote/-card/give/get_card_view', node('get_card_view', { size: [750, 1334] }));
    vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: true, cardId: CARD });
    const ended: string[] = [];
    // Both links are opened without waiting for the first, so the second has to queue behind the
    // window of the first.
    for (const name of ['1|0', '2|0']) void openLink(name).then(() => ended.push(name));
    // `seen` lists the links finished before the window is closed in this round: none at first,
    // then `1|0`. The window is visible both times, the second time for `2|0`.
    for (const seen of [[], ['1|0']]) {
      await event.stage.seconds(1);
      expect([view.isViewVisible, ended]).toEqual([true, seen]);
      view.hideView();
    }
    await event.stage.seconds(1);
    expect([view.isViewVisible, ended]).toEqual([false, ['1|0', '2|0']]);
  });

  it("resolves even if the window of the card can't open", async () => {
    event.stage.makeUnavailable('remote/-card/give/get_card_view');
    event.stage.controller(GetCardViewController);
    vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: true, cardId: CARD });
    const ends = openLink('1|0').then(() => 'ended');
    await event.stage.seconds(1);
    // If the link never resolved, the five seconds would win the race, and the test would fail
    // instead of hanging.
    expect(await Promise.race([ends, event.stage.seconds(5)])).toBe('ended');
  });

  it('claims a card only if the player has reached its group', async () => {
    const claim = vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: false, err: 1 });
    const group = event.rules.getGroupData('1310002');
    // The first round keeps the current room, which is too early for the group and only gives a
    // toast. The second round moves the player to the room that unlocks the group, so the card is
    // claimed.
    for (const roomId of [event.save.sceneData.currentRoomId, group?.unlockId ?? '']) {
      event.save.sceneData.currentRoomId = roomId;
      await openLink('1|0', group?.cardDatas[0]?.id);
    }
    // The group still counts as locked at the end, although one claim was sent. Reaching the room
    // is therefore enough, and `isLocked` must not block the claim.
    expect([group?.isLocked(), claim.mock.calls.length]).toEqual([true, 1]);
    expect(toasts[0]).toBe('TIPS_CARD_GROUP_LOCK');
  });

  it('is tried again automatically with growing pauses if the player has received too many cards today', async () => {
    const err = EnErrorCode.CODE_CARD_RECEIVE_COUNT_OVER;
    const claim = vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: false, err });
    await openLink('1|0');
    const asked: number[] = [];
    for (let minute = 1; minute <= 130; minute++) {
      // Moves the clock on by one minute per round, without real waiting.
      TickManager.syncTimestamp(TickManager.timestamp + 60);
      const before = claim.mock.calls.length;
      await gifts.openDueGifts();
      if (claim.mock.calls.length > before) asked.push(minute);
    }
    // The pauses last 1, 2, 4, 8, 16 and 32 minutes. The next would be 64 but is capped at 60, so
    // the attempt after minute 63 comes at 123. The single toast belongs to the link the player
    // opened; automatic attempts fail silently.
    expect([asked, toasts.length]).toEqual([[1, 3, 7, 15, 31, 63, 123], 1]);
  });

  // Each row holds the error, the toast and the number of links left. An invalid reward is final
  // and removes the link, while the two server errors may pass, so the link stays.
  it.each([
    [EnErrorCode.CODE_INVALID_REWARD, 'UI_CARD_SLOW_BIG', 0],
    [EnErrorCode.CODE_SERVER_CLOSED, 'UI_wlyc', 1],
    [EnErrorCode.CODE_SYSTEM_ERROR, 'UI_wlyc', 1],
  ])('is kept after the error %i only if the card may still be open', async (err, toast, left) => {
    vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: false, err });
    await openLink('1|0');
    expect([toasts, openedLinks.gifts('card').length]).toEqual([[toast], left]);
  });

  it('of a season is kept until the game knows if the season is over', async () => {
    const claim = vi.spyOn(gifts, 'receiveCard').mockResolvedValue({ success: false, err: 1 });
    // Without a list of activities the game can't tell whether season 77 is over, so it neither
    // claims the card nor drops the link.
    ActivityManager.data = undefined;
    await openLink('1|77');
    expect([claim.mock.calls, openedLinks.gifts('card').length]).toEqual([[], 1]);
    // An empty list settles it: season 77 is not running, so the player is told and the link is
    // removed.
    ActivityManager.data = [];
    await gifts.openDueGifts();
    expect([toasts.at(-1), openedLinks.gifts('card')]).toEqual(['card_season_offline', []]);
  });

  it('of a season that the server lists only later is opened then', async () => {
    gifts.onGameStart();
    for (const season of [2, 77]) await openLink(`1|${season}`);
    expect([toasts, gifts.dueGifts]).toEqual([['card_season_offline', 'card_season_offline'], []]);
    // Gives the listed activities the id "2". Once the list is applied, `1|2` becomes due, while
    // `1|77` still has no matching season.
    ActivityManager.data = ActivityManager.data?.map((run) => ({ ...run, activityId: '2' }));
    event.stage.entry.getManager(ActivityManager)?.applyList();
    expect(gifts.dueGifts.map(({ query }) => query.recordId)).toEqual(['1|2']);
  });

  // Each row holds the reason, the gift, a step that creates the situation and the expected toast.
  // The first row needs no such step, because event 77 is not in the list of activities.
  it.each([
    ['the season is over', '1|77', () => {}, 'card_season_offline'],
    ['the level is too low', '1|0', () => Object.assign(event.save.playerData, { level: 9 }), 'UI_JIGSAW_GOTO_UPLEVEL'],
    [
      'the player has received ten cards today',
      '1|0',
      () => Object.assign(event.rules.userCardData ?? {}, { receiveNumber: 10 }),
      'TIPS_CARD_RECEIVE_LIMIT',
    ],
  ])('sends no request if %s', async (_what, recordId, prepare, toast) => {
    const claim = vi.spyOn(gifts, 'receiveCard');
    prepare();
    await openLink(recordId);
    expect([claim.mock.calls, toasts]).toEqual([[], [toast]]);
  });
});
