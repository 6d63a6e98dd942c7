/*
 * Runs the event on a simulated stage, where event.at moves the clock to an hour of the run: at 49
 * play has ended but the page can still be visited, at 73 the show is over too. The first groups
 * call the rules directly and compare the record and the resources. The group for the page clicks
 * nodes by name, lets seconds pass and checks what is visible or blocked. All tests share the
 * variables event and rules, which begin() replaces before each test. The imports without names
 * are needed because they register the classes that are looked up by name.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { canEventTakeResource } from '#board/boardMoments';
import { newItem } from '#board/items/newItem';
import type { ResourceItem } from '#board/items/ResourceItem';
import { BoardExtraBornController } from '#board/rules/BoardExtraBornController';
import { gainResource } from '#board/rules/moves/gainResource';
import { SpineData } from '#engine/assets/assets';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { classByName, type NewClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { ResourceType } from '#framework/constants/ResourceDefine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { guideByName } from '#guide/registerGuide';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import '#pass/register';
import { GameAdManager } from '#platform/ad/GameAdManager';
import './CommonInfoView';
import { CommonInfoViewController } from './CommonInfoViewController';
import { foundRewards } from './foundRewards';
import './register';
import { ScratchController } from './ScratchController';
import { isBig, isSmall, ScratchData } from './ScratchData';
import { ScratchType } from './ScratchDefine';
import './ScratchView';
import { ScratchViewController } from './ScratchViewController';

let event: OpenEvent<ScratchController>;
let rules: ScratchController;
/**
 * Reads the record anew at each call, so it also follows a later begin(). A missing record fails
 * the test instead of giving undefined.
 */
const data = () => rules.scratchData ?? expect.fail();
const amount = (type: ResourceType) => event.save.resData.getResourceByType(type);
const have = (type: ResourceType, count: number) => event.save.resData.setResourceByType(type, count);
/** Opens the first covered cells, one after the other. */
const open = (count: number) =>
  data()
    .coveredIndexes.slice(0, count)
    .map((place) => rules.takeReward(place % 4, Math.floor(place / 4)));

/**
 * The run starts without rewards to find, so checkRefreshData has to draw the first card. Level 12
 * is below the level for better cards, which keeps the cards normal unless a test asks for another
 * level.
 */
function begin(level = 12): void {
  event = openEvent(ScratchController, { level });
  rules = event.rules;
  have(ResourceType.ScratchCoin, 100);
  rules.checkRefreshData();
}

beforeEach(() => begin());

describe('coins', () => {
  // The class of the pass comes from registerPass and has no export, so it is fetched by its
  // registered name.
  const passOf = ({ stage }: OpenEvent<ScratchController>) => {
    const pass = stage.controller(classByName('ScratchPassCardViewController') as NewClass<BasePassCardViewController>);
    pass.gameStart();
    return pass;
  };
  const COIN = { type: ResourceType.ScratchPassValue, count: 1 };

  it('are dropped by producers of the main board, after a fixed amount of energy', () => {
    // A fixed random number makes the drops of the producer repeatable, so the taps can be counted
    // exactly.
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    const { board, rules, stage } = openEvent(ScratchController, { board: true, startsRules: true });
    board.replaceItems({ '3,4': '10111' });
    board.energy = 100;
    const coinsOnBoard = () => board.movableGrids.filter(({ item }) => item?.itemId === '10265').length;
    // The first tap selects the producer. The next ten taps drop no coin, the one after them does.
    for (let tap = 0; tap <= 10; tap++) board.tap(board.at('3,4'));
    expect(coinsOnBoard()).toBe(0);
    board.tap(board.at('3,4'));
    expect(coinsOnBoard()).toBe(1);
    vi.restoreAllMocks();
    // The mock is removed first, so these 50 requests use real random numbers. The other board
    // must refuse them all.
    const asked = Array.from({ length: 50 }, () => rules.tryExtraBornItem(BoardType.CUP));
    expect(asked.filter(Boolean)).toEqual([]);
    expect(stage.entry.getController(BoardExtraBornController)).toBeDefined();
  });

  it('count for the card and for the pass, but only for the card after play has ended', async () => {
    const pass = passOf(event);
    gainResource(COIN, 'item', ZERO);
    expect([rules.scratchCoinCount, pass.passCardValue]).toEqual([101, 1]);
    // Play has ended now. The coin is still accepted and raises the card's coins from 101 to 102,
    // but the pass stays at 1.
    await event.at(49);
    const coin = newItem('10265') as ResourceItem;
    expect(canEventTakeResource.ask(coin)).toBe(true);
    gainResource(COIN, 'item', ZERO);
    expect([rules.scratchCoinCount, pass.passCardValue]).toEqual([102, 1]);
    await event.at(73);
    expect(canEventTakeResource.ask(coin)).toBe(false);
  });
});

describe('a card', () => {
  it('has the first big prize of an event run in the fourth cell, and later ones after the limit', () => {
    // After the third cell the prize is added and must come next, so it is in the fourth.
    expect(open(4).map(isBig)).toEqual([false, false, false, true]);
    // The limit was 12 and becomes 12 + 12 - 4 = 20, clamped to the 16 cells of a card.
    expect([data().hadSecondPrize, data().prizeLimit, rules.cardPrice]).toEqual([true, 16, 'free']);
    rules.refreshScratchData();
    const found = open(16);
    // With a limit of 16 the prize is added when 15 cells are open. It is then the last reward
    // left, so its index is 15. The new limit is 16 + 12 - 16 = 12.
    expect(found.map(isBig).lastIndexOf(true)).toBe(15);
    expect([data().prizeLimit, rules.canReward, data().coveredIndexes]).toEqual([12, false, []]);
    for (let card = 0; card < 30; card++) {
      rules.checkRefreshData();
      have(ResourceType.ScratchCoin, 16);
      // The limit has to be read before the cells are opened, because finding the prize changes
      // it. With 12, the prize joins after 11 cells and can be found at the indexes 11 to 15.
      const limit = data().prizeLimit;
      const at = open(16).findIndex(isBig);
      expect(at).toBeGreaterThanOrEqual(limit - 1);
      expect(at).toBeLessThan(16);
    }
  });

  it('has no three small rewards in a row while there are others', () => {
    const found = open(16);
    found.forEach((id, i) => {
      // The big prize does not count as another reward here. It joins the card late, so finding it
      // further on does not prove that it could have been drawn at this point.
      const others = found.slice(i).some((each) => !isSmall(each) && !isBig(each));
      if (i > 1 && isSmall(id) && isSmall(found[i - 1] ?? '') && isSmall(found[i - 2] ?? ''))
        expect(others).toBe(false);
    });
    expect(found.filter(isSmall)).toHaveLength(8);
  });

  // The prices are four fifths of the cells, rounded to whole coins: 16 cells give 12.8 and cost
  // 13, one cell gives 0.8 and costs 1.
  it.each([
    [16, 13],
    [15, 12],
    [10, 8],
    [5, 4],
    [1, 1],
  ])('opens the last %i cells for %i coins, or none of them', (left, price) => {
    open(16 - left);
    const limit = data().prizeLimit;
    // With 16 or 15 cells left the prize is still to come, so opening the rest must find it once.
    // In the other cases it was found in the fourth cell and must not appear again.
    const hadPrize = data().hadGotPrize;
    have(ResourceType.ScratchCoin, price - 1);
    // One coin less than the price must leave the card untouched, not open a part of it.
    expect([rules.takeAllReward(), data().coveredIndexes.length]).toEqual([[], left]);
    have(ResourceType.ScratchCoin, price);
    expect(rules.takeAllReward().filter(({ configId = '' }) => isBig(configId))).toHaveLength(hadPrize ? 0 : 1);
    // Opening everything counts as having found the first prize, but leaves the limit as it was,
    // because openRest does not change it.
    expect([rules.scratchCoinCount, data().coveredIndexes, data().hadSecondPrize, data().prizeLimit]).toEqual([
      0,
      [],
      true,
      limit,
    ]);
    // Single cells and the rest together make 16 entries. There may be more, because the history
    // is not bound to one event run.
    expect(foundRewards.entries.length).toBeGreaterThanOrEqual(16);
  });

  it('grants a reward once, and takes no coin for an open cell', () => {
    const wealth = () => [ResourceType.Power, ResourceType.Coin, ResourceType.Diamond].map(amount);
    const before = wealth();
    // Two fixed rewards and a fixed random number make the result repeatable, so that the gain is
    // sure to show in one of the three amounts.
    data().rewardConfigs = ['2360001', '2360005'];
    vi.spyOn(Math, 'random').mockReturnValue(0);
    open(1);
    vi.restoreAllMocks();
    const after = wealth();
    expect(after).not.toEqual(before);
    // The second try on the same cell returns nothing, and the coins stay at 99.
    expect([rules.takeReward(0, 0), rules.scratchCoinCount]).toEqual(['', 99]);
    have(ResourceType.ScratchCoin, 0);
    expect([rules.takeReward(1, 0), wealth()]).toEqual(['', after]);
  });

  it('is a better one after three normal ones from level 15 on, even after a restart', () => {
    const kinds = (level: number) => {
      begin(level);
      return Array.from({ length: 5 }, () => {
        // The type must be read before the card is emptied and replaced. Storing and loading the
        // record in between stands for a restart, which must not lose the count of normal cards.
        const { type } = data();
        const stored = data().serialization();
        data().deserialization(stored);
        rules.takeAllReward();
        rules.checkRefreshData();
        return type;
      });
    };
    const { NORMAL, CARD } = ScratchType;
    expect(kinds(14)).toEqual([NORMAL, NORMAL, NORMAL, NORMAL, NORMAL]);
    // The count is 3 after the third normal card, so the fourth is the better one. That card sets
    // the count back to 0, and the fifth is normal again.
    expect(kinds(15)).toEqual([NORMAL, NORMAL, NORMAL, CARD, NORMAL]);
  });

  it('is the same after saving and loading', () => {
    open(5);
    const copy = new ScratchData().deserialization(data().serialization());
    expect(copy).toEqual(data());
  });
});

describe('a new card', () => {
  it('costs a video first and then more and more diamonds, or only diamonds if there are no videos', () => {
    have(ResourceType.Diamond, 1000);
    // There is no manager for videos yet, so the first price is in diamonds.
    expect(rules.cardPrice).toBe(5);
    const videos = event.stage.entry.addManager(GameAdManager);
    vi.spyOn(videos, 'getHasVideoByAdSpot').mockReturnValue(true);
    expect(rules.cardPrice).toBe('video');
    // This card uses up the video. It does not raise the price in diamonds, which still starts at
    // 5.
    rules.refreshScratchData();
    const prices = Array.from({ length: 12 }, () => {
      const price = Number(rules.cardPrice);
      rules.buyCard(price);
      return price;
    });
    expect(prices).toEqual([5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 50, 50]);
    // The first nine prices add up to 225, and three times 50 makes 375.
    expect(amount(ResourceType.Diamond)).toBe(1000 - 375);
  });

  it('is not drawn without enough diamonds, and has its first price again on the next day', async () => {
    have(ResourceType.Diamond, 4);
    // A copy is needed because opening cells removes rewards from the array in place.
    const before = [...data().rewardConfigs];
    expect([rules.buyCard(5), data().rewardConfigs, amount(ResourceType.Diamond)]).toEqual([false, before, 4]);
    have(ResourceType.Diamond, 5);
    rules.buyCard(5);
    expect(data().paidCardsToday).toBe(1);
    // The next day has begun, which sets the count of paid cards back to 0.
    await event.at(24);
    expect(data().paidCardsToday).toBe(0);
  });
});

describe('an event run', () => {
  it('starts with four coins and an early big prize, even if the player comes after play has ended', async () => {
    open(4);
    event.begin(2);
    // The 96 coins left from the previous run are replaced by 4, not increased by them. There is
    // no card yet, so nothing can be opened.
    expect([rules.scratchCoinCount, data().hadSecondPrize, data().prizeLimit, rules.canReward]).toEqual([
      4,
      false,
      12,
      false,
    ]);
    have(ResourceType.ScratchCoin, 30);
    // With this ID the record counts as one of another run. The start after the end of play must
    // reset it as well, so the 30 coins become 4.
    data().activityId = '1';
    await event.at(49);
    rules.$onActivityGameStart();
    expect([rules.scratchCoinCount, rules.canVisit('endOfShow'), rules.isPlayable]).toEqual([4, true, false]);
    rules.checkRefreshData();
    expect(open(1)).not.toEqual(['']);
    await event.at(73);
    expect(rules.canVisit('endOfShow')).toBe(false);
  });

  it('shows its opening page once, even if the game is closed while it is open', async () => {
    const invitation = event.stage.controller(
      classByName('ScratchStartViewController') as NewClass<BaseViewController>,
    );
    invitation.showView();
    await event.stage.seconds(1);
    // The flag is already set while the page is still visible, so closing it is not required.
    expect([invitation.isViewVisible, data().startViewOpen]).toEqual([true, true]);
  });
});

describe('the page', () => {
  let page: ScratchViewController;
  // Maps the name of an animation to its length in seconds, followed by the names of its events.
  // The first event comes after 0.4 seconds and the second after 1.4, as with 'mask1' and 'mask2'
  // of 'appear'.
  const FIGURES = {
    putong: [0.8],
    bonus: [1.4],
    jiasu: [0.5],
    transitions: [1.5, 'transitionsCovered'],
    appear: [2, 'mask1', 'mask2'],
  } as const;

  beforeEach(() => {
    const { stage } = event;
    const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
    const animations = Object.entries(FIGURES).map(([name, [duration, ...events]]) => {
      return [name, { name, duration, events: events.map((each, i) => ({ name: each, time: 0.4 + i })) }] as const;
    });
    // Any path gets the same animations, so the tests need no files and know all durations.
    assets.loadSpineAsync = async (path) => new SpineData(path, new Map(animations), [], undefined).addRef();
    page = stage.controller(ScratchViewController);
    stage.controller(CommonInfoViewController);
    page.gameStart();
  });

  /** Number of open views with a mask. */
  const masks = () => event.stage.entry.getManager(ViewManager)?.showingMaskCount;
  // Looks at what a finger would hit at a point where a cell lies. Anything else on top counts as
  // blocked, and so does an empty screen.
  const isBlocked = () => engine.touches.topNodeAt({ x: 300, y: 594 })?.name !== 'scratch_item';
  const open = async () => {
    page.showView(1);
    await event.stage.seconds(1);
  };
  // The click goes straight to the node and ignores whatever lies above it. That is why blocking
  // is checked separately with isBlocked.
  const tap = async (name: string, seconds = 1) => {
    engine.root.find(name)?.emit('click');
    await event.stage.seconds(seconds);
  };
  const scratch = async (place: number, seconds = 3) => {
    engine.root.find('cells')?.children[place]?.emit('click');
    await event.stage.seconds(seconds);
  };
  const isPromptOpen = () => engine.root.find('content_text')?.activeInHierarchy ?? false;

  it('opens a cell for a coin, and offers a new card after the big prize', async () => {
    await open();
    await scratch(5, 0.3);
    // The coin is taken and the cell is stored while the animation is still running.
    expect([data().grids.length, rules.scratchCoinCount, isBlocked()]).toEqual([1, 99, true]);
    // The coin animation is chosen at random. This pause is long enough for each of them.
    await event.stage.seconds(3);
    expect([isBlocked(), isPromptOpen()]).toEqual([false, false]);
    // Cell 5 is already open, so these three clicks add two cells and make three in all.
    for (const place of [5, 0, 1]) await scratch(place);
    expect(data().grids.length).toBe(3);
    await scratch(2, 5);
    expect([data().hadGotPrize, isPromptOpen()]).toEqual([true, true]);
    await tap('sure_btn_2', 0.1);
    // The second click comes while the first is still being handled. It must not draw another card
    // or charge for one.
    engine.root.find('sure_btn_2')?.emit('click');
    await event.stage.seconds(4);
    expect([data().grids.length, data().paidCardsToday, isPromptOpen(), isBlocked()]).toEqual([0, 0, false, false]);
  });

  it('replaces an empty card automatically', async () => {
    await open();
    for (let place = 0; place < 15; place++) {
      await scratch(place, 5);
      // Closes the prompt that follows the big prize, so that the card is played to its end
      // instead of being replaced.
      await tap('close_btn');
    }
    await scratch(15, 6);
    expect([data().coveredIndexes.length, rules.canReward, isBlocked()]).toEqual([16, true, false]);
    await tap('all_reward');
    expect(isPromptOpen()).toBe(true);
    await tap('sure_btn_2', 30);
    // Sixteen single cells cost 16 coins, and the whole next card costs 13.
    expect([rules.scratchCoinCount, data().coveredIndexes.length, page.inAllRewardAnim()]).toEqual([
      100 - 16 - 13,
      16,
      false,
    ]);
  });

  it('buys one card if the player taps several times before the prompt opens', async () => {
    have(ResourceType.Diamond, 100);
    await open();
    // The three clicks come without any time between them, so the prompt has had no chance to open
    // and catch the later ones.
    for (let touches = 0; touches < 3; touches++) engine.root.find('refresh')?.emit('click');
    await event.stage.seconds(1);
    await tap('sure_btn_1', 5);
    expect([amount(ResourceType.Diamond), data().paidCardsToday, isPromptOpen()]).toEqual([95, 1, false]);
  });

  it('points at the same cell until it is open', async () => {
    await open();
    const view = page.getView() ?? expect.fail();
    // The rectangles are compared as text, because equal bounds may come in different objects.
    const pointed = () => JSON.stringify(view.getAnyScratchGridRect());
    const first = pointed();
    expect(Array.from({ length: 9 }, pointed)).toEqual(Array(9).fill(first));
    const cells = engine.root.find('cells')?.children ?? [];
    await scratch(
      cells.findIndex(({ worldBounds }) => JSON.stringify(worldBounds) === first),
      5,
    );
    expect(pointed()).not.toBe(first);
  });

  it('does not point at a cell while another page covers the card', async () => {
    await open();
    const isTutorialDue = () => Boolean(guideByName('ScratchPromptChecker')?.check('ScratchPromptChecker'));
    expect(isTutorialDue()).toBe(true);
    // Switching the node off stands for a page that covers the card. The rectangle then has no
    // width, so there is nothing to point at.
    Object.assign(page.getView()?.boundNode ?? expect.fail(), { active: false });
    expect([isTutorialDue(), page.getView()?.getAnyScratchGridRect().width]).toEqual([false, 0]);
  });

  it('takes nothing if the player has no coins or cancels the prompt', async () => {
    await open();
    await tap('all_reward');
    await tap('close_btn');
    have(ResourceType.ScratchCoin, 0);
    await scratch(0);
    expect([isPromptOpen(), data().grids.length]).toEqual([true, 0]);
  });

  it('skips an animation after a double tap, but not after a single tap', async () => {
    const finger = { id: 1, location: { x: 20, y: 20 }, screen: { x: 20, y: 20 } };
    // The 20 frames after a touch must last less than the 500 milliseconds of a double tap, or the
    // second touch would count as a new first one.
    const touch = async () => {
      engine.touches.start(finger);
      engine.touches.end(finger);
      await event.stage.frames(20);
    };
    await open();
    await scratch(0, 0.1);
    await touch();
    expect(isBlocked()).toBe(true);
    await touch();
    expect(isBlocked()).toBe(false);
    // No tap follows here, so the animation has to end by itself within the two seconds.
    await scratch(1, 0.1);
    expect(isBlocked()).toBe(true);
    await event.stage.seconds(2);
    expect([isBlocked(), data().grids.length]).toEqual([false, 2]);
  });

  it.each([
    ['while a cell is opened', () => scratch(0, 0.2)],
    [
      'while all cells are opened',
      async () => {
        await tap('all_reward');
        await tap('sure_btn_2', 1);
      },
    ],
    ['while a card is replaced', () => tap('refresh', 0.5)],
  ])('leaves no mask and no unsaved changes if the event ends %s', async (_, act) => {
    await open();
    // Together with the next line this opens four cells, so the first big prize is found and a new
    // card is free.
    for (const place of [0, 1, 2]) rules.takeReward(place, 0);
    rules.takeReward(3, 0);
    await act();
    // The state is taken in the middle of the action. It must already be final, because the end of
    // the event may not change it any more.
    const stored = JSON.stringify(data().serialization());
    await event.at(73);
    await event.stage.seconds(5);
    expect([page.getView()?.isActive(), masks(), JSON.stringify(data().serialization())]).toEqual([false, 0, stored]);
    // Nothing blocks touches any more, not even a transparent mask.
    expect(engine.touches.topNodeAt({ x: 300, y: 594 })).toBeUndefined();
  });

  it('opens cells and replaces cards without animations if they cannot be loaded', async () => {
    const assets = event.stage.entry.getManager(AssetsManager) ?? expect.fail();
    assets.loadSpineAsync = () => Promise.reject(new Error('offline'));
    await open();
    // Short waits are enough, as there is no animation to wait for. The fourth cell still leads to
    // the prize and its prompt.
    for (const place of [0, 1, 2, 3]) await scratch(place, 0.3);
    expect([data().hadGotPrize, isPromptOpen()]).toEqual([true, true]);
    await tap('sure_btn_2');
    expect([data().coveredIndexes.length, isBlocked()]).toEqual([16, false]);
  });

  it('releases the animations after each card', async () => {
    const assets = event.stage.entry.getManager(AssetsManager) ?? expect.fail();
    const [load, release] = [vi.spyOn(assets, 'loadSpineAsync'), vi.spyOn(assets, 'releaseAsset')];
    await open();
    for (let card = 0; card < 5; card++) {
      // Exactly the price of a full card, so each round can open one card and no more.
      have(ResourceType.ScratchCoin, 13);
      await tap('all_reward');
      await tap('sure_btn_2', 30);
    }
    // Each card loads and releases the animations of the big prize and of the transition. Only the coin animation stays
    // loaded.
    expect(load.mock.calls.length).toBeGreaterThan(10);
    expect(release.mock.calls.length).toBe(load.mock.calls.length - 1);
  });

  it('opens the help window after the first cell of the tutorial', async () => {
    const known = classByName('ScratchRuleViewController') as NewClass<BaseViewController>;
    const rulesOfGame = event.stage.controller(known);
    await open();
    page.getView()?.scratchFirstGrid();
    await event.stage.seconds(4);
    // The tutorial opens the cell itself, and the help window follows when the coin animation is
    // over.
    expect([rulesOfGame.getView()?.isActive(), data().grids.length]).toEqual([true, 1]);
    rulesOfGame.hideView();
    await event.stage.seconds(1);
    expect(isBlocked()).toBe(false);
  });
});
