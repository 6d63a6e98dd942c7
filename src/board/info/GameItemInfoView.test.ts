/*
 * Drives the buttons for the selected item through a headless board screen and checks their texts
 * and what a tap does to cells, diamonds and tips. Before each test, a new board with five items
 * in its bottom row and 100 diamonds is set up, and the helpers address the items by column.
 * Several tests depend on exact waits, because a tap shortly after a button has changed must be
 * ignored. Their delays lie just below or above that limit, so changing one can alter what a test
 * proves.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { resourceEarned } from '#data/saveMoments';
import '#board/rules/allRules';
import { GuideModel, type MergeItemModel, PackModel } from '#config/generated/models';
import tutorialView from '#content/prefabs/gameassets/-views/tutorial/tutorial_view';
import { fillTable } from '#data/testing/testTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { TickManager } from '#framework/time/TickManager';
import { MaskManager } from '#framework/views/MaskManager';
import { TipsManager } from '#framework/views/TipsManager';
import { GuideManager } from '#guide/GuideManager';
import '#guide/actions';
import '#guide/TutorialView';
import { TutorialOption } from '#guide/TutorialParams';
import { TutorialViewController } from '#guide/TutorialViewController';
import { BoardScreen } from '#hosts/headless/BoardScreen';
import { loadTexts } from '#hosts/headless/contentFiles';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { ItemState, ItemType } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { ProduceItem } from '../items/ProduceItem';
import { BoardViewController } from '../screen/BoardViewController';

/**
 * The board holds them in this order in columns 0 to 4, and the tests use these column numbers.
 */
const [CAKE, ICY, BASKET, CLOCK, CRUMB] = ['1', '2', '11', '12', '13'] as const;
/**
 * The sell price decides about the button: 3 offers a sale, 0 offers to discard the item, and -1
 * offers neither.
 */
const rows: readonly Partial<MergeItemModel>[] = [
  { id: CAKE, sellPrice: 3 },
  { id: ICY, sellPrice: 0, unlockPrice: 9 },
  {
    id: BASKET,
    isCreator: ItemType.TapProduce,
    ownchain: '10',
    sellPrice: -1,
    outPut: 1,
    storeNum: 1,
    cdTime: 7200,
    mergeState: 3,
    createData: [`${CAKE}_10_0`],
  },
  { id: CLOCK, isCreator: ItemType.Consume, sellPrice: -1 },
  { id: CRUMB, sellPrice: 0 },
];

/** Test double that plays no video. The test calls `answer` to report whether the player has watched the video. */
@registerClass('GameAdManager')
class Videos extends BaseManager {
  /**
   * Set by `showRewardAd()`. Keeping the callback lets a test change the selection before the
   * video ends.
   */
  answer: ((watched: boolean) => void) | undefined;
  spot = RewardAdSpot.None;
  getHasVideoAd = () => true;
  getHasVideoByAdSpot = () => true;
  showRewardAd(spot: RewardAdSpot, answer: (watched: boolean) => void): void {
    Object.assign(this, { spot, answer });
  }
}

let game: BoardScreen;
let tips: string[] = [];

beforeAll(loadTexts);

beforeEach(async () => {
  tips = [];
  // Tips are recorded by their key instead of being shown.
  vi.spyOn(TipsManager.prototype, 'show').mockImplementation((key) => void tips.push(String(key)));
  game = await BoardScreen.open(rows, {
    board: { '0,0': CAKE, '1,0': ICY, '2,0': BASKET, '3,0': CLOCK, '4,0': CRUMB },
  });
  fillTable(PackModel, [{ id: '30002', unlockprice: 25 }]);
  for (const { item } of game.board.boardGrids) ItemHelper.handleMergeItemInitialState(item);
  const icy = itemAt(1);
  // Set after the initial states, so the item is sealed whatever the loop did to its state.
  if (icy) icy.state = ItemState.Sealed;
  game.save.resData.setResourceByType(ResourceType.Diamond, 100);
});

const itemAt = (x: number) => game.board.gridAt({ x, y: 0 })?.item;
const board = () => Entry.getController(BoardViewController)?.gameBoardView;
const select = (x: number) => board()?.selection.select(game.board.gridAt({ x, y: 0 }));
const diamonds = () => game.save.resData.getResourceByType(ResourceType.Diamond);

/** Returns the texts of the visible buttons. */
function offers(): string[] {
  const found: string[] = [];
  engine.root.walk((node) => {
    // Nodes that are inactive themselves or have an inactive parent are skipped, because the
    // player can't see them.
    if (!node.name.startsWith('operate_btn_') || !node.activeInHierarchy) return;
    const labels = node.getComponentsInChildren(Label).filter((label) => label.node.activeInHierarchy);
    // A button with a visible price has two labels, which become a text such as "出售 3". Without a
    // price, only the name remains.
    found.push(labels.map(({ text }) => text).join(' '));
  });
  return found;
}

test('offers the actions of the selected item, with their prices', async () => {
  const offered = [0, 1, 2].map((x) => {
    select(x);
    return offers();
  });
  // The texts mean sell for 3, unlock for 9 and speed up for 40.
  expect(offered).toEqual([['出售 3'], ['解锁 9'], ['加速 40']]);
});

test('removes a sold item and grants its stars', async () => {
  const stars = game.save.resData.getResourceByType(ResourceType.Star);
  const earned: unknown[] = [];
  resourceEarned.attach('test', (type, amount, by) => earned.push([type, amount, by]));
  select(0);
  await game.tap('operate_btn_1');
  // The signal is shared by all tests, so the listener must not stay attached.
  resourceEarned.detach('test');
  expect(earned).toEqual([[ResourceType.Star, 3, 'sale']]);
  expect([itemAt(0), game.save.resData.getResourceByType(ResourceType.Star) - stars, offers()]).toEqual([
    undefined,
    3,
    [],
  ]);
});

test('removes the ice for diamonds, but not if the player has too few', async () => {
  // One diamond less than the price of 9. The ice has to stay and a tip has to appear. With 10
  // diamonds, the second tap leaves 1.
  game.save.resData.setResourceByType(ResourceType.Diamond, 8);
  select(1);
  await game.tap('operate_btn_1');
  expect([itemAt(1)?.state, diamonds(), tips]).toEqual([ItemState.Sealed, 8, ['tishi_nodiamond']]);
  game.save.resData.setResourceByType(ResourceType.Diamond, 10);
  await game.tap('operate_btn_1');
  expect([itemAt(1)?.state, diamonds()]).toEqual([ItemState.Normal, 1]);
});

test('ignores taps directly after a window has closed or the action has changed', async () => {
  const tapAfter = async (seconds: number) => {
    await game.stage.seconds(seconds);
    game.stage.tap(engine.root.find('operate_btn_1')?.worldPosition);
    return [itemAt(1)?.state, diamonds()];
  };
  const masks = game.stage.entry.getManager(MaskManager);
  select(1);
  // Showing a mask and hiding it at once counts as a window that has just closed.
  masks?.hideMask(masks.showMaskInLayer({}));
  // The waits add up: the first tap comes 0.25 s after the window has closed and is ignored, the
  // second at 0.55 s and pays 9 of the 100 diamonds.
  expect(await tapAfter(0.25)).toEqual([ItemState.Sealed, 100]);
  expect(await tapAfter(0.3)).toEqual([ItemState.Normal, 91]);
  expect(offers()).toEqual(['丢弃']);
  // The same button now discards the item. A tap 0.25 s after this change must do nothing, but one
  // after a further 0.6 s removes the item.
  expect(await tapAfter(0.25)).toEqual([ItemState.Normal, 91]);
  expect(await tapAfter(0.6)).toEqual([undefined, 91]);
});

// The `isDone` checks are functions because `game` is set only when a test starts.
test.each([
  { what: 'a price', item: 2, offer: '加速 40', isDone: () => diamonds() < 100 },
  { what: 'another function', item: 3, offer: '使用 0m', isDone: () => itemAt(3) === undefined },
])('ignores a tap if $what has just replaced the sell button', async (button) => {
  select(0);
  const place = engine.root.find('operate_btn_1')?.worldPosition ?? expect.fail();
  const finger = { id: 1, location: place, screen: place };
  // Long enough for the sale to be accepted. It empties column 0, and the next button then appears
  // at the same place.
  await game.stage.seconds(0.6);
  game.stage.tap(place);
  expect(itemAt(0)).toBeUndefined();
  await game.stage.seconds(0.6);
  select(button.item);
  expect(offers()).toEqual([button.offer]);
  // The finger goes down 0.45 s after the new button has appeared and up at 0.55 s. This tap must
  // be ignored although it ends later, while a complete tap at 0.65 s works.
  await game.stage.seconds(0.45);
  engine.touches.start(finger);
  await game.stage.seconds(0.1);
  engine.touches.end(finger);
  expect(button.isDone()).toBe(false);
  await game.stage.seconds(0.1);
  game.stage.tap(place);
  expect(button.isDone()).toBe(true);
});

test('accepts quick taps that sell and discard several items', async () => {
  for (const x of [0, 4]) {
    select(x);
    // Shorter than the wait after other changes. Moving from a sell button to a discard button
    // must not block taps, so that a player can clear items quickly.
    await game.stage.seconds(0.2);
    game.stage.tap(engine.root.find('operate_btn_1')?.worldPosition);
  }
  expect([itemAt(0), itemAt(4)]).toEqual([undefined, undefined]);
});

test("doesn't discard an item that was unlocked by repeated taps", async () => {
  select(1);
  // Lets the first tap of the loop through, which unlocks the item for 9 diamonds.
  await game.stage.seconds(1);
  const place = engine.root.find('operate_btn_1')?.worldPosition;
  // The five taps after the unlock follow at intervals of 0.2 s, the last one a full second after
  // it. None of them may discard the item.
  for (let times = 0; times < 6; times++) {
    game.stage.tap(place);
    await game.stage.seconds(0.2);
  }
  expect([itemAt(1)?.state, diamonds(), offers()]).toEqual([ItemState.Normal, 91, ['丢弃']]);
});

test('refills a producer for diamonds, and hides its countdown', async () => {
  select(2);
  // Leaves 361 s of the refill, and the wait below takes one more second off. At 40 diamonds for
  // 7200 s, one diamond pays for 180 s, so the remaining 360 s cost 2.
  TickManager.syncTimestamp(TickManager.timestamp + 7200 - 361);
  await game.stage.seconds(1.1);
  expect(offers()).toEqual(['加速 2']);
  await game.tap('operate_btn_1');
  // Fails to find a node because the countdown is hidden once the producer is full.
  await expect(game.tap('countdown')).rejects.toThrow('no visible node');
  await game.stage.seconds(1);
  const basket = itemAt(2);
  expect([basket instanceof ProduceItem && basket.canProduce, diamonds()]).toEqual([true, 98]);
});

test('shows the normal price again after a free speed-up in a tutorial', async () => {
  const view = board();
  const grid = game.board.gridAt({ x: 2, y: 0 });
  // Selecting with `true` makes the speed-up free, so the button shows no price.
  view?.selection.select(grid, true);
  const free = offers();
  await game.tap('operate_btn_1');
  // The basket stores one item. Touching it after the free refill uses that item up, and a new
  // refill starts at the full price.
  view?.onTouch(grid?.center ?? ZERO);
  await game.stage.seconds(1);
  expect([free, offers(), diamonds()]).toEqual([['加速'], ['加速 40'], 100]);
});

// Each case removes what the tutorial points at, either the button or the details of the selected
// item. The tutorial must then end by itself, or it would keep waiting for a tap that can't come.
test.each([
  ['the refill has ended', 'BoardItemInfo_2', () => TickManager.syncTimestamp(TickManager.timestamp + 7200)],
  ['the selection has ended', 'BoardItemDetail', () => board()?.selection.reset()],
])('ends a tutorial about the button when %s', async (_what, target, change) => {
  game.stage.prefab('gameassets/-views/tutorial/tutorial_view', tutorialView);
  const guides = game.stage.entry.addManager(GuideManager);
  game.stage.controller(TutorialViewController);
  const row = { id: '1', force: true, display: [TutorialOption.Click], next: '0' };
  fillTable(GuideModel, [{ ...row, locations: [target], action: ['BoardSpeedUp'] }]);
  select(2);
  guides.executeGuideById('1');
  await game.stage.seconds(3);
  // Proves that the tutorial was running, so the final check can't pass just because it never
  // started.
  expect(guides.isExecuteForceGuide()).toBe(true);
  change();
  await game.stage.seconds(4);
  expect(guides.isExecuteForceGuide()).toBe(false);
});

test('applies a watched video to the item that was selected before it', async () => {
  game.stage.entry.addManager(Videos);
  const videos = game.stage.entry.getManager(Videos);
  select(1);
  // With a video available, the sealed item offers it on the first button, and the diamond price
  // moves to the second. For the producer further down, the order is reversed.
  expect(offers()).toEqual(['解锁', '解锁 9']);
  await game.tap('operate_btn_1');
  // The selection moves to the cake while the video is open. The answer must still reach the
  // sealed item in column 1.
  select(0);
  videos?.answer?.(false);
  // A video that wasn't watched to the end leaves the ice in place and shows a tip.
  expect([itemAt(1)?.state, tips]).toEqual([ItemState.Sealed, ['ad_loading_01']]);
  select(1);
  await game.tap('operate_btn_1');
  select(0);
  videos?.answer?.(true);
  expect([videos?.spot, itemAt(1)?.state, itemAt(0)?.itemId]).toEqual([4, ItemState.Normal, CAKE]);

  select(2);
  expect(offers()).toEqual(['加速 40', '-30分']);
  await game.tap('operate_btn_2');
  const basket = itemAt(2);
  const left = () => (basket instanceof ProduceItem ? basket.curRoundCdTime : 0);
  const before = left();
  videos?.answer?.(true);
  // The video takes 1800 s off the refill, the 30 minutes on the button. All 100 diamonds are
  // still there, so neither video cost any.
  expect([before - left(), diamonds()]).toEqual([1800, 100]);
});
