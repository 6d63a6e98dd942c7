/*
 * Tests the bingo page by tapping its nodes on a simulated stage and moving the time forward.
 * Before each test a fresh event is opened with 100 coins, and the shared variables point to its
 * rules and page. The tests compare the saved record, which changes as soon as a card is drawn,
 * with what the page shows, which follows after the animation. A card costs 8 coins here, so one
 * draw leaves 92.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { BingocycleModel } from '#config/generated/models';
import { Label } from '#engine/components/Label';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { TouchEvent } from '#engine/Touches';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { eventTracked } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import '#framework/views/ViewAnimators';
import { GuideManager } from '#guide/GuideManager';
import { CommonViewController } from '#shell/prompt/CommonViewController';
import '#shell/prompt/CommonView';
import './BingoView';
import { BingoController } from './BingoController';
import { BingoResType } from './BingoData';
import { BingoViewController } from './BingoViewController';

const { Crown, Gold } = BingoResType;
let event: OpenEvent<BingoController>;
let bingo: BingoController;
let page: BingoViewController;
/**
 * Read anew on each call, and fails the test if there is no record.
 */
const data = () => bingo.record ?? expect.fail();
const node = (name: string) => page.getView()?.boundNode.find(name);
const text = (name: string) => node(name)?.getComponent(Label)?.text;
const tap = (name: string) => node(name)?.emit('click');
const touch = () => event.stage.tap();
/** True if input is blocked. */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
/** Number of symbols that the row shows as filled. */
const filledCount = (symbol: BingoResType) =>
  node(`row${symbol}`)
    ?.child('places')
    ?.children.filter((each) => each.child('icon1')?.active).length;
const isScratchedCardVisible = () => node('card_one')?.active;
const open = async () => {
  page.showView();
  await event.stage.seconds(2);
};
/** Puts `symbol` on the next card. */
const setNextSymbol = (symbol: BingoResType) => {
  const { id, type } = BingocycleModel.modelsArray[0] ?? expect.fail();
  Object.assign(data(), { curCycleId: id, curCycleNum: type.indexOf(symbol) - 1 });
};

beforeEach(async () => {
  event = openEvent(BingoController);
  bingo = event.rules;
  page = event.stage.controller(BingoViewController);
  page.gameStart();
  // Marks the daily question as answered, so that a tap on the button for ten cards draws at once.
  PrefUtils.setBool('bingo_showed_tips', true);
  event.save.resData.setResourceByType(ResourceType.BingoCoin, 100);
});

it('scratches one card at a time, and adds its symbol to the row', async () => {
  setNextSymbol(Crown);
  await open();
  tap('scratch_btn_1');
  // The second tap comes during the animation and must not pay for another card: 92 coins are
  // left, not 84.
  tap('scratch_btn_1');
  // The record already counts the crown, while the row still shows none.
  expect([text('coin_value'), data().countOf(Crown), filledCount(Crown)]).toEqual(['92', 1, 0]);
  await event.stage.seconds(8);
  expect([filledCount(Crown), isScratchedCardVisible(), isMasked()]).toEqual([1, false, false]);
});

it('reports the symbol of a card and the new numbers of all symbols', async () => {
  const reports = new Map<string, unknown>();
  eventTracked.attach('test', (name, parameters) => void reports.set(name, parameters));
  setNextSymbol(Crown);
  await open();
  tap('scratch_btn_1');
  const award_group = bingo.rows.map(({ type }) => ({ type, value: type === Crown ? 1 : 0 }));
  expect(reports.get('rich_scratch')).toEqual({ scratch_type: 0, bingo_group: [Crown], award_group, coin_num: 92 });
});

it('starts the tutorial about the first ticket when the event opens', async () => {
  const { stage } = event;
  const [run = expect.fail()] = ActivityManager.data ?? [];
  // Moves the start 5 seconds ahead. The tutorial must not have been tried after 3 seconds, but
  // exactly once after 7.
  ActivityManager.data = [{ ...run, startTime: TickManager.timestamp + 5 }];
  stage.entry.getManager(ActivityManager)?.onInit();
  const teach = vi.spyOn(page, 'triggerCheckBingoCoinCreateGuide');
  bingo.gameStart();
  await stage.seconds(3);
  expect(teach).not.toHaveBeenCalled();
  await stage.seconds(4);
  expect(teach).toHaveBeenCalledOnce();
});

it.each([0, 1, 5])('scratches one card for each touch, also if the finger moves (%i moves)', async (moves) => {
  await open();
  const { Start, Move, End } = TouchEvent;
  // Sends one start, the given number of moves and one end. Together they must cost one card.
  for (const type of [Start, ...Array<typeof Move>(moves).fill(Move), End]) node('view')?.emit(type);
  expect(text('coin_value')).toBe('92');
});

it.each([0, 0.2, 1, 1.8, 2.6])(
  'skips the rest of the animation if the player touches the screen after %f seconds',
  async (seconds) => {
    // With 0 seconds, the touch comes during the foil's animation. In the other cases, `has` returns false, so this
    // animation is skipped.
    const foil = vi.spyOn(Skeleton.prototype, 'has').mockReturnValue(seconds === 0);
    setNextSymbol(Crown);
    await open();
    tap('scratch_btn_1');
    // Without the foil's animation, the times hit different moves: 0.2 is in the first flight (up
    // to 0.6), 1 in the pause (up to 1.6), 1.8 in the flight to the row (up to 2.1) and 2.6 in the
    // slot's flash (up to 2.9).
    await event.stage.seconds(seconds);
    touch();
    await event.stage.seconds(0.5);
    // Restored before the check, so that a failed expectation doesn't leave the mock in place for
    // later tests.
    foil.mockRestore();
    expect([filledCount(Crown), isScratchedCardVisible(), isMasked()]).toEqual([1, false, false]);
  },
);

it('shows the saved symbols if the page is closed and opened again while ten cards are shown', async () => {
  await open();
  tap('scratch_btn_10');
  // Long enough for some of the ten cards, but not for all of them.
  await event.stage.seconds(4);
  page.hideView();
  await event.stage.seconds(1);
  // All ten cards were paid for at the tap: 100 - 80 = 20. Closing the page must also unblock the
  // input.
  expect([bingo.coins, isMasked()]).toEqual([20, false]);
  await open();
  for (const row of bingo.rows) expect(filledCount(row.type)).toBe(data().countOf(row.type));
  expect(isScratchedCardVisible()).toBe(false);
});

it('asks before ten cards are scratched, and again if the question could not open', async () => {
  const { stage } = event;
  // Undoes the setting from beforeEach, so that the question is due.
  PrefUtils.setBool('bingo_showed_tips', false);
  const prompt = stage.controller(CommonViewController);
  const bringFile = stage.makeUnavailable('gameassets/common-5/common_view');
  await open();
  // In the first round the prompt's file can't be loaded, so nothing opens and the day must not
  // count as confirmed. Once the file is back, the second tap opens the prompt. No coins are spent
  // in either round, because nobody confirms.
  for (const isOpen of [false, true]) {
    tap('scratch_btn_10');
    await stage.seconds(2);
    expect([prompt.getView()?.isActive() ?? false, bingo.coins]).toEqual([isOpen, 100]);
    bringFile();
  }
});

it('shows the button to the board if the player has too few coins for a card', async () => {
  // One coin less than the price of a card.
  event.save.resData.setResourceByType(ResourceType.BingoCoin, 7);
  await open();
  tap('scratch_btn_1');
  expect([text('coin_value'), node('go_btn')?.active, node('scratch_btn_10')?.active]).toEqual(['7', true, false]);
});

it('stays open after play until the event is hidden, if the player has seen the tutorial about tickets', async () => {
  setNextSymbol(Gold);
  await open();
  // Play is over at 49, and the tutorial hasn't been seen yet, so the page closes.
  await event.at(49);
  expect(page.isViewVisible).toBe(false);
  // Goes back to a time of play, so that the page can be opened again with the tutorials finished.
  await event.at(47);
  event.stage.entry.addManager(GuideManager);
  event.save.playerData.finishGuides.add('BingoCoinCreateChecker').add('GuideBingoChecker');
  await open();
  await event.at(49);
  tap('scratch_btn_1');
  // The page is still open after the end of play, and a card can still be paid for.
  expect([page.isViewVisible, text('coin_value')]).toEqual([true, '92']);
  await event.at(73);
  expect(page.isViewVisible).toBe(false);
});
