/*
 * Tests the reward box on a headless stage, from the request to the callback at its end, and also
 * the functions that choose pictures and place cells. `beforeEach` builds a new stage with the
 * prefabs and a substitute for the spine loader, and stores the controller in `box`. The tests let
 * time pass with `stage.seconds`, close boxes with `tap`, and read the outcome from recorded
 * callbacks, the number of cells and the visibility of the box.
 */
import { beforeEach, expect, test } from 'vitest';
import { FunctionsUtils, RewardType } from '#common/rewards/FunctionsUtils';
import { loadItemPicture } from '#common/rewards/itemPicture';
import rewardItem from '#content/prefabs/gameassets/-views/reward-2/prefab/reward_item';
import rewardView from '#content/prefabs/gameassets/-views/reward-2/prefab/reward_view';
import { Prefab, type SpineAnimation, SpineData, type SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { compilePrefab, node } from '#engine/prefab/builder';
import { AssetsManager } from '#framework/assets/AssetsManager';
import '#framework/views/ViewAnimators';
import { whenInputIsUnblocked } from '#framework/views/blockInput';
import { ChildView } from '#framework/views/ChildView';
import { ViewManager } from '#framework/views/ViewManager';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnRewardType as Kind, type RewardItem, RewardItemSchema } from '#schema/pb';
import { RewardImage } from './RewardImage';
import './RewardView';
import { RewardViewController } from './RewardViewController';
import { frameOfReward } from './rewardFrames';
import { rewardGrid } from './rewardGrid';
import { type RewardWidget, registerRewardWidget } from './rewardWidgets';

const FOLDER = 'gameassets/-views/reward-2/prefab';
const reward = (type: Kind, amount: number, itemId = ''): RewardItem =>
  make(RewardItemSchema, { type, itemId, amount });
const diamond = (): RewardItem => reward(Kind.REWARD_TYPE_DIAMOND, 1);
const diamonds = (amount: number) => [reward(Kind.REWARD_TYPE_DIAMOND, amount)];

let stage: Stage;
let box: RewardViewController;

beforeEach(() => {
  stage = new Stage();
  stage.prefab(`${FOLDER}/reward_item`, rewardItem);
  stage.prefab(`${FOLDER}/reward_view`, rewardView);
  // Each animation lasts 0.5 seconds and fires an event with its own name after 0.3 seconds.
  const move = (event: string): SpineAnimation => ({
    name: event,
    duration: 0.5,
    events: [{ time: 0.3, name: event }],
  });
  const moves = new Map([
    ['open', move('open')],
    ['disappear', move('disappear')],
  ]);
  const assets = stage.entry.getManager(AssetsManager);
  // Gives the same two animations for any path, without reading a file. Tests that delay loading
  // replace this function again for their own stage.
  if (assets) assets.loadSpineAsync = async (path) => new SpineData(path, moves, [], undefined).addRef();
  box = stage.entry.addController(RewardViewController);
  const views = stage.entry.getManager(ViewManager);
  if (views) box.gm_init(views);
});

/**
 * Gives 0 for a box without a view as well as for an empty one, so tests that expect a closed box
 * also check `isViewVisible`.
 */
const cells = (): number => box.getView()?.getNodeWithName('item_container')?.children.length ?? 0;
/**
 * Emits the click on the node itself, past the touch system. Three seconds are enough for the box
 * to close and for the next one in the queue to open.
 */
const tap = async (): Promise<void> => {
  box.getView()?.getNodeWithName('click_btn')?.emit('click');
  await stage.seconds(3);
};

test('opens boxes one after another, and calls the callback of each at its end', async () => {
  const ended: string[] = [];
  // Two equal diamond rewards go in, but one cell is expected, so this way of opening a box has to
  // merge them.
  FunctionsUtils.showFullScreenRewardViewWithPbData([...diamonds(5), ...diamonds(5)], () => ended.push('first'));
  FunctionsUtils.showFullScreenRewardViewWithPbData(
    [reward(Kind.REWARD_TYPE_POWER, 1), reward(Kind.REWARD_TYPE_STAR, 1)],
    () => ended.push('second'),
  );
  await stage.seconds(4);
  expect([ended, cells()]).toEqual([[], 1]);
  await tap();
  // The callback of the first box has run, and the two cells already belong to the second box.
  expect([ended, cells()]).toEqual([['first'], 2]);
  await tap();
  // The spine map must be empty as well, so that no animation data stays behind after the last
  // box.
  expect([ended, cells(), box.isViewVisible, box.spineDataMap.size]).toEqual([['first', 'second'], 0, false, 0]);
});

test.each(['loadSpineAsync', 'loadPrefabAsync'] as const)(
  'calls the callback of a box that is hidden during %s, and opens the next box',
  async (load) => {
    const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
    const views = stage.entry.getManager(ViewManager) ?? expect.fail();
    let arrive = () => {};
    const late = new Promise<void>((resolve) => (arrive = resolve));
    const loads: (path: string) => Promise<unknown> = assets[load];
    // Holds back each load of this kind until `arrive` is called, then passes it on to the former
    // loader. This leaves time to hide the box in between.
    Object.assign(assets, { [load]: (path: string) => late.then(() => loads(path)) });
    const ended: string[] = [];
    box.showRewardView(RewardType.COMMON, diamonds(1), () => ended.push('first'));
    box.showRewardView(RewardType.COMMON, diamonds(1), () => ended.push('second'));
    await stage.seconds(1);
    // Makes sure that the box is still loading. Otherwise, the call below would only test the
    // normal way to close it.
    expect(views.isLoadingView).toBe(true);
    box.hideView();
    arrive();
    await stage.seconds(4);
    // The hidden box has ended with its callback, and the one that is visible now is the second,
    // whose callback is still due.
    expect([ended, box.isViewVisible, cells(), views.isLoadingView]).toEqual([['first'], true, 1, false]);
    await tap();
    expect([ended, stage.logTexts('error')]).toEqual([['first', 'second'], []]);
  },
);

test('shows rewards with the widget of their feature as soon as its prefab is loaded', async () => {
  const told: string[] = [];
  // `loadPrefab` fails as long as this is true, so the same card can be tested first without and
  // then with its widget.
  let isLost = true;
  class Card extends ChildView implements RewardWidget {
    static async loadPrefab(): Promise<Prefab> {
      if (isLost) throw new Error('no card');
      return new Prefab('card', compilePrefab('card', node('test-card', { size: [90, 130] })));
    }
    showReward = ({ itemId }: RewardItem) => told.push(`card ${itemId}`);
    onShowAnimOver = () => told.push('landed');
    clear = () => told.push('closed');
  }
  // The registration outlasts this test, because the map of widgets belongs to the module and not
  // to the stage. No other test here uses this reward type.
  registerRewardWidget(Kind.REWARD_TYPE_CARD, Card);
  const open = async (...rewards: RewardItem[]) => {
    box.showRewardView(RewardType.MAIN_CARD, rewards);
    await stage.seconds(4);
    // Has to be read before the tap, which closes the box.
    const shown = engine.root.find('test-card')?.activeInHierarchy ?? false;
    await tap();
    return shown;
  };
  const card = reward(Kind.REWARD_TYPE_CARD, 1, '7');
  // Without a template no widget is created, so nothing is told, but the box still opens and
  // closes.
  expect([await open(card), told]).toEqual([false, []]);
  expect(stage.logTexts('error')).toHaveLength(1);
  isLost = false;
  // A failed load stores no template, so the second box asks for the prefab again and gets it this
  // time.
  expect([await open(card), told]).toEqual([true, ['card 7', 'landed', 'closed']]);
  // The type of this reward has no widget, so the list must keep its three entries from the card.
  expect([await open(diamond()), told.length]).toEqual([false, 3]);
});

test('closes the box after a tap on a scrolling list, not after a swipe', async () => {
  // Eleven rewards are more than the nine that are visible without scrolling.
  box.showRewardView(RewardType.COMMON, Array.from({ length: 11 }, diamond));
  await stage.seconds(4);
  // Touches the screen, moves by `moved` along y and lets go, all without a pause. A distance of
  // 60 has to count as a swipe, and 0 as a tap.
  const touch = async (moved: number): Promise<void> => {
    const at = (y: number) => ({ id: 1, location: { x: 375, y }, screen: { x: 375, y } });
    engine.touches.start(at(400));
    engine.touches.move(at(400 + moved));
    engine.touches.end(at(400 + moved));
    await stage.seconds(3);
  };
  await touch(60);
  expect(box.isViewVisible).toBe(true);
  await touch(0);
  expect(box.isViewVisible).toBe(false);
});

test('calls the callback of a box that cannot open or has nothing to show', async () => {
  const ended: string[] = [];
  box.showRewardView(RewardType.COMMON, [reward(Kind.REWARD_TYPE_GROWTH_FUND, 1, '170012')], () => ended.push('fund'));
  // Checked without waiting, because the callback of a box with nothing to show runs within the
  // call itself.
  expect(ended).toEqual(['fund']);
  stage.makeUnavailable(`${FOLDER}/reward_view`);
  box.showRewardView(RewardType.COMMON, diamonds(1), () => ended.push('lost'));
  await stage.seconds(1);
  expect(ended).toEqual(['fund', 'lost']);
});

test('gives up a box after a timeout, unblocks touches, and does not open it later', async () => {
  const assets = stage.entry.getManager(AssetsManager) ?? expect.fail();
  const { loadSpineAsync } = assets;
  let arrive = () => {};
  const late = new Promise<void>((resolve) => (arrive = resolve));
  assets.loadSpineAsync = (path) => late.then(() => loadSpineAsync(path));
  const ended: string[] = [];
  box.showRewardView(RewardType.COMMON, [diamond(), diamond()], () => ended.push('first'));
  // The load is still pending after 16 seconds, which is longer than the box waits for it.
  await stage.seconds(16);
  // Calls back at once if nothing blocks the input, so 'touches' in the list proves that the block
  // has ended.
  whenInputIsUnblocked(() => ended.push('touches'));
  expect(ended).toEqual(['first', 'touches']);
  // The load that was given up finishes now. It must neither open the box nor leave animation data
  // in the map.
  arrive();
  await stage.seconds(4);
  expect([box.isViewVisible, cells(), box.spineDataMap.size]).toEqual([false, 0, 0]);
  // A box that was given up must not hinder the next one. This one has a single reward, so cells
  // left over from the two diamonds would be noticed.
  box.showRewardView(RewardType.COMMON, diamonds(1));
  await stage.seconds(4);
  expect(cells()).toBe(1);
});

test('ignores a late picture if the cell shows another reward', async () => {
  const image = new Node('cell').addComponent(RewardImage);
  const sprite = image.node.addComponent(Sprite);
  image.image = sprite;
  let arrive = (_frame: SpriteFrame) => {};
  // Answers with a promise that stays open until the test calls `arrive`.
  loadItemPicture.attach('test', () => new Promise((resolve) => (arrive = resolve)));
  image.upImage(reward(Kind.REWARD_TYPE_MERGE_ITEM, 1, '10001'));
  // Takes over the cell while the picture of the first reward is still on its way.
  image.upImage(reward(Kind.REWARD_TYPE_CUP_STAR, 1));
  arrive(blankFrame('late'));
  await stage.frames(2);
  loadItemPicture.detach('test');
  expect(sprite.spriteFrame).toBeUndefined();
});

// The amounts lie on both sides of each step, such as 7 and 8, since a step includes its own least
// amount. The picture of the hotsale card depends on its ID alone.
test.each([
  [Kind.REWARD_TYPE_SCRATCH, '', [7, 8, 19, 20], ['res_22', 'icon_disco_7', 'icon_disco_7', 'icon_disco_8']],
  [Kind.REWARD_TYPE_HALLOWEEN, '', [1, 2, 9, 10], ['icon_stick01', 'icon_stick02', 'icon_stick02', 'icon_stick03']],
  [Kind.REWARD_TYPE_EGG_COIN, '', [18, 19], ['egg_gold', 'egg_gold06']],
  [Kind.REWARD_TYPE_HOTSALE_CARD, '170003', [1], ['icon_month']],
])('selects the picture of reward %i %s by its amount', (type, itemId, amounts, frames) => {
  expect(amounts.map((amount) => frameOfReward('image', type, itemId, amount))).toEqual(frames);
});

// The places are the centers of cells of 150 by 150 with gaps of 15. Five rewards give 3 columns,
// and the second row is 2 * 150 + 15 = 315 wide, so its first center is at -157.5 + 75 = -82.5. Up
// to six rewards start 170 below the origin, with the first center at -245. Seven start at 20,
// which gives -95.
test.each([
  [1, [[0, -245]]],
  [
    5,
    [
      [-165, -245],
      [0, -245],
      [165, -245],
      [-82.5, -410],
      [82.5, -410],
    ],
  ],
  [
    7,
    [
      [-165, -95],
      [0, -95],
      [165, -95],
      [-165, -260],
      [0, -260],
      [165, -260],
      [0, -425],
    ],
  ],
])('centers the rows of %i rewards', (count, places) => {
  const { positions: found } = rewardGrid(count, { width: 150, height: 150 });
  expect(found.map(({ x, y }) => [x, y])).toEqual(places);
});
