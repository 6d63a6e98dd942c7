/*
 * Runs the counters at the top of the screen, the level windows and the reward box together on a
 * headless stage, and checks what the player would see. A test changes the save or calls a
 * controller, lets stage time pass, then reads label texts and node states from the opened view.
 * The save and the displayed number are separate: a gain is in the save at once, but its counter
 * follows later. The times between the steps are therefore part of what is tested. The setup
 * before each test must finish first, because the helpers read the save and the view that it
 * creates.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BoardController } from '#board/registry/BoardController';
import { loadItemPicture } from '#common/rewards/itemPicture';
import { UpdateUnclaimedDisplayItem } from '#common/rewards/unclaimedChanged';
import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { TabStage } from '#common/tabs/TabStage';
import { LevelModel } from '#config/generated/models';
import addRes from '#content/prefabs/gameassets/-views/status/add_res_animation';
import butterfly from '#content/prefabs/gameassets/-views/status/bf_animation';
import getProp from '#content/prefabs/gameassets/-views/status/get_prop_animation';
import statusBar from '#content/prefabs/gameassets/-views/status/status_bar_view';
import rewardItem from '#content/prefabs/gameassets/-views/uplevel/rewardItem';
import upLevel from '#content/prefabs/gameassets/-views/uplevel/up_level_view';
import { PlayerManager } from '#data/PlayerManager';
import { levelGained } from '#data/saveMoments';
import { fillSaveTables, fillTable } from '#data/testing/testTables';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { dispatch, EventManager } from '#framework/hooks/EventManager';
import { TickManager } from '#framework/time/TickManager';
import { delayPromise } from '#framework/utils/GameUtils';
import { blockInput } from '#framework/views/blockInput';
import '#framework/views/ViewAnimators';
import { ViewManager } from '#framework/views/ViewManager';
import { Stage } from '#hosts/headless/Stage';
import { make } from '#schema/codec';
import { EnRewardType, RewardItemSchema } from '#schema/pb';
import '#shell/levelup/LevelInfoView';
import { LevelInfoViewController } from '#shell/levelup/LevelInfoViewController';
import '#shell/levelup/UpLevelView';
import { UpLevelViewController } from '#shell/levelup/UpLevelViewController';
import '#shell/rewards/RewardView';
import { RewardViewController } from '#shell/rewards/RewardViewController';
import { PowerEntrance } from './PowerEntrance';
import './StatusBarView';
import { gainIconCount } from './AddResAnimation';
import { StatusBarViewController } from './StatusBarViewController';

let stage: Stage;
let bar: StatusBarViewController;
let popup: UpLevelViewController;
let boxes: RewardViewController;

// The prefabs are registered before `showView()` because the views are built from them. `bar` and
// `popup` come from `addController()`, so the loop hands them the view manager. The frames at the
// end give the counters time to open, so that tests can read their labels straight away.
beforeEach(async () => {
  stage = new Stage();
  fillSaveTables();
  const views = 'gameassets/-views';
  stage.prefab(`${views}/status/bf_animation`, butterfly);
  stage.prefab(`${views}/status/add_res_animation`, addRes);
  stage.prefab(`${views}/status/get_prop_animation`, getProp);
  stage.prefab(`${views}/status/status_bar_view`, statusBar);
  stage.prefab(`${views}/uplevel/rewardItem`, rewardItem);
  stage.prefab(`${views}/uplevel/up_level_view`, upLevel);
  stage.entry.addManager(PlayerManager);
  bar = stage.entry.addController(StatusBarViewController);
  popup = stage.entry.addController(UpLevelViewController);
  boxes = stage.controller(RewardViewController);
  const manager = stage.entry.getManager(ViewManager);
  for (const each of [bar, popup]) if (manager) each.gm_init(manager);
  bar.showView();
  await stage.frames(3);
});

/**
 * Throws instead of returning undefined, so a test without a save stops here and does not silently
 * skip its changes through optional chaining.
 */
const save = () => {
  const data = PlayerManager.instance?.userData;
  if (!data) throw new Error('There is no save.');
  return data;
};
const shown = (name: string): string => bar.getView()?.getComponentWithName(name, Label)?.text ?? '';

// A gain of 20 must leave the label unchanged after 0.7 seconds, while the icons are still on
// their way, and be complete after 2.9 seconds. Spending has no flight, so the label moves at
// once.
test('counts up when a gain arrives at its counter, and counts down when resources are spent', async () => {
  const before = Number(shown('diamond_label'));
  save().resData.addResource(ResourceType.Diamond, 20);
  await stage.seconds(0.7);
  expect(shown('diamond_label')).toBe(String(before));
  await stage.seconds(2.2);
  expect(shown('diamond_label')).toBe(String(before + 20));
  save().resData.minusResource(ResourceType.Diamond, 5);
  await stage.seconds(0.5);
  const half = Number(shown('diamond_label'));
  // Half a second after spending 5, the label must be strictly between the two amounts. This
  // proves that it counts down in steps and does not jump.
  expect(half > before + 15 && half < before + 20).toBe(true);
  await stage.seconds(1);
  expect(shown('diamond_label')).toBe(String(before + 15));
  // The icons must remove themselves after landing, or they would pile up in the layer with each
  // gain.
  expect(bar.getView()?.getNodeWithName('animation_layer')?.children).toHaveLength(0);
});

test('moves the counters above a window, but not above a page that opens later', () => {
  const counters = bar.getView()?.boundNode;
  const [window, page] = [new Node('window'), new Node('page')];
  counters?.parent?.addChild(window);
  setCountersAboveDim(true, window);
  counters?.parent?.addChild(page);
  // Children that come later are drawn above earlier ones. The counters are placed directly after
  // `window`, so `page`, which is added at the end afterwards, still covers them.
  expect(counters?.parent?.children.slice(-3)).toEqual([window, counters, page]);
  setCountersAboveDim(false);
  expect(counters?.siblingIndex).toBe(0);
});

test('shows the sand clock only on the main board, not above another page or in the kitchen', () => {
  const tabs = { isInMainModule: true, currentTabViewController: { currentTabBarStage: TabStage.Board } };
  // Bound before the spy replaces the method. A call of `Entry.getManager` inside the mock would
  // call the mock again without end.
  const managers = Entry.getManager.bind(Entry);
  vi.spyOn(Entry, 'getManager').mockImplementation(((key: unknown) =>
    key === 'TabBarManager' ? tabs : managers(key as never)) as never);
  // The clock ends 600 seconds after the current timestamp, so `sandClockSeconds()` is above 0 and
  // only the position of the counters or the kitchen can hide it.
  save().playerData.setCDTime(TickManager.timestamp + 600, 600);
  const page = new Node('page');
  bar.getView()?.boundNode.parent?.addChild(page);
  // Without a return value, the spy still calls the real getter. The kitchen is only simulated
  // from the last step on.
  const kitchen = vi.spyOn(BoardController, 'curNormalBoardViewController', 'get');
  const isSeenAfter = (step: () => unknown) => {
    step();
    return bar.getView()?.getNodeWithName('sand_clock')?.active;
  };
  // Asks for a refresh without moving the counters. As the third step, it checks that a refresh
  // does not bring the clock back while the counters are above another page.
  const look = () => dispatch(EventName.REFRESH_SAND_CLOCK_STATUS, false);
  const steps: readonly (() => unknown)[] = [
    look,
    () => bar.moveAbove(page),
    look,
    () => bar.moveback(),
    () => bar.moveToTopLayer(),
    () => bar.moveback(),
    () => kitchen.mockReturnValue({} as never) && look(),
  ];
  // The steps run in order and each one builds on the state that the previous one left, so they
  // can't be reordered. Each `moveback()` must show the clock again, after `moveAbove()` as well
  // as after `moveToTopLayer()`.
  expect(steps.map(isSeenAfter)).toEqual([true, false, false, true, false, true, false]);
});

test.each([
  ['BoardView', ['star_layer', 'aixin_layer']],
  ['RoomView', ['star_layer']],
])('shows the counters for %s, also after the calendar has changed', (page, counters) => {
  const tabs = { currentTabViewController: { topViewController: { viewName: page } } };
  const lover = { isPlayable: true, inActivityRoom: () => false };
  // Both functions are taken before the spies are installed, and are called with `Entry` as `this`
  // because destructuring loses it.
  const { getManager, getController } = Entry;
  vi.spyOn(Entry, 'getManager').mockImplementation(((key: unknown) =>
    key === 'TabBarManager' ? tabs : getManager.call(Entry, key as never)) as never);
  vi.spyOn(Entry, 'getController').mockImplementation(((key: unknown) =>
    key === 'ChapterActivityController' ? lover : getController.call(Entry, key as never)) as never);
  // Filters a fixed list, so the result has the star counter first, in the same order as the
  // expected lists.
  const seen = () =>
    (['star_layer', 'aixin_layer'] as const).filter((name) => bar.getView()?.getNodeWithName(name)?.active);
  dispatch(EventName.TAB_BAR_VIEW_FOCUS_CHANGED, page);
  expect(seen()).toEqual(counters);
  // This event does not name a page. The counters must find it through the top page of the tab
  // bar, and must not fall back to another selection.
  dispatch(EventName.ACTIVITY_OPEN_STATUS_CHANGE);
  expect(seen()).toEqual(counters);
});

test('fits the counters to the screen as soon as its size changes', () => {
  const row = bar.getView()?.getNodeWithName('top_layout');
  // Includes the scale, because a row can be made to fit by shrinking it while its own width stays
  // the same.
  const width = () => (row?.width ?? 0) * (row?.scale ?? 0);
  const resize = (side: number, height: number) => {
    // The new size is stored before the event is emitted, so that listeners already read it. The
    // free width is measured without waiting for a frame, so the row must be fitted during the
    // event itself.
    stage.host.screen = { ...stage.host.screen, window: { width: side, height } };
    stage.host.events.emit('resize');
    return engine.screen.visibleSize.width - width();
  };
  engine.setResolutionPolicy('fixed-height');
  expect(resize(500, 1334)).toBeGreaterThanOrEqual(24);
  expect(resize(750, 1334)).toBeGreaterThanOrEqual(24);
});

// A gain with `isNotShowAnimation` is in the save, but its label still shows 0 after 3 seconds,
// which leaves the caller time to start the animation. The second flight starts 0.4 seconds after
// the first. Both callbacks must run in order, and the label must end at 3 + 4 = 7.
test('shows the saved amount after overlapping animations, and leaves a hidden gain to its caller', async () => {
  save().resData.addResource(ResourceType.Star, 3, { isNotShowAnimation: true });
  await stage.seconds(3);
  expect(shown('star_label')).toBe('0');
  const landed: number[] = [];
  const fly = (amount: number) =>
    bar.showResAnimation({ resourceType: ResourceType.Star, addValue: amount }, () => landed.push(amount));
  fly(3);
  await stage.seconds(0.4);
  save().resData.addResource(ResourceType.Star, 4, { isNotShowAnimation: true });
  fly(4);
  await stage.seconds(3);
  expect([landed, shown('star_label')]).toEqual([[3, 4], '7']);
});

test('does not count back if two orders give stars one right after the other', async () => {
  const seen: number[] = [];
  for (let frame = 0; frame < 80; frame++) {
    if (frame === 0 || frame === 22) save().resData.addResource(ResourceType.Star, 4);
    await stage.seconds(0.05);
    seen.push(Number(shown('star_label')));
  }
  // A list equals its sorted copy only if no value is lower than the one before it, so a single
  // step back fails the test.
  expect(seen).toEqual(seen.toSorted((a, b) => a - b));
  expect(seen.at(-1)).toBe(8);
});

const openLevelWindow = () => stage.controller(LevelInfoViewController).showView();
const openBox = (type: EnRewardType) => boxes.showRewardView(undefined, [make(RewardItemSchema, { type, amount: 7 })]);

// The last column is the amount that the label has gained 7 seconds after the save. It stays 0 if
// an open box contains the same resource, or if touches are blocked, because an animation for the
// gain may still follow. A box with another resource does not delay it.
test.each([
  ['no window is open', () => undefined, 7],
  ['the level window is open', openLevelWindow, 7],
  ['a box with energy is open', () => openBox(EnRewardType.REWARD_TYPE_POWER), 7],
  ['a box with diamonds is open', () => openBox(EnRewardType.REWARD_TYPE_DIAMOND), 0],
  ['an animation blocks touches', () => void blockInput(() => delayPromise(20)), 0],
])(
  'counts diamonds without an animation after some seconds, except before they are animated: %s',
  async (_, begin, counted) => {
    const before = Number(shown('diamond_label'));
    begin();
    await stage.seconds(1);
    save().resData.addResource(ResourceType.Diamond, 7, { isNotShowAnimation: true });
    await stage.seconds(7);
    expect(Number(shown('diamond_label')) - before).toBe(counted);
    boxes.hideView();
    // Once the box is closed or the block has ended, the gain must appear in the held-back cases
    // too, and must not be counted twice in the others.
    await stage.seconds(20);
    expect(Number(shown('diamond_label')) - before).toBe(7);
  },
);

// Spending energy each second changes the save again and again. If every change restarted the
// wait, the diamonds would not appear within these 8 seconds.
test('shows a gain without an animation soon, even if the player continues', async () => {
  save().resData.addResource(ResourceType.Diamond, 7, { isNotShowAnimation: true });
  for (let second = 0; second < 8; second++) {
    save().resData.minusResource(ResourceType.Power, 1);
    await stage.seconds(1);
  }
  expect(shown('diamond_label')).toBe(String(save().resData.getResourceByType(ResourceType.Diamond)));
});

// The number of icons is not the amount: 2 stars give 3 icons and 25 give 10. With `arc`, the
// resource matters as well, since 1 star gives one icon but 1 energy gives three.
test.each([
  [{ resType: ResourceType.Diamond, value: 25 }, 10],
  [{ resType: ResourceType.Star, value: 2 }, 3],
  [{ resType: ResourceType.Star, value: 25 }, 10],
  [{ resType: ResourceType.Star, value: 1, arc: true }, 1],
  [{ resType: ResourceType.Power, value: 1, arc: true }, 3],
])('selects the number of icons for a gain: %o', (flight, count) => {
  const nowhere = { x: 0, y: 0 };
  expect(gainIconCount({ ...flight, starPoint: nowhere, endPoint: nowhere })).toBe(count);
});

// The caller waits for the callback, so a rejected picture must still count as an arrival, exactly
// once.
test('ends the animation of an item whose picture cannot be loaded', async () => {
  loadItemPicture.attach('test', () => Promise.reject(new Error('no picture')));
  let arrived = 0;
  const place = new Map([['10001', { x: 5, y: 5 }]]);
  bar.showAddProp(place, place, () => arrived++);
  await stage.frames(3);
  loadItemPicture.detach('test');
  expect(arrived).toBe(1);
});

test('gives rewards, an event and a window for each of two levels, and calls the callback once', async () => {
  // Level 1 needs 3 and level 2 needs 8, so 11 experience points pay for exactly two levels and
  // leave nothing towards the 50 of level 3.
  fillTable(LevelModel, [
    { id: '1', needxp: 3, reward: ['10001'] },
    { id: '2', needxp: 8, reward: ['10002'] },
    { id: '3', needxp: 50 },
  ]);
  const gained: number[] = [];
  levelGained.attach('test', (level) => gained.push(level));
  save().resData.addResource(ResourceType.Exp, 11, { isNotShowAnimation: true });
  const answers: boolean[] = [];
  bar.checkUpLevel((gained) => answers.push(gained));
  await stage.seconds(3);
  // The save already has level 3 and both events have been sent while the first window, for level
  // 2, is still open. The callback has not been called yet, because it waits for the player.
  expect([
    save().level,
    gained,
    answers,
    popup.getView()?.getNodeWithName('level_text')?.find('level')?.getComponent(Label)?.text,
  ]).toEqual([3, [2, 3], [], '2']);
  levelGained.detach('test');
  const { unclaimedItemData } = save().unclaimedData;
  expect([unclaimedItemData.countOf('10001'), unclaimedItemData.countOf('10002')]).toEqual([1, 1]);
  const take = async () => {
    popup.getView()?.getNodeWithName('get_btn')?.emit('click');
    await stage.seconds(3);
  };
  await take();
  // The first window answers the callback, and the second one opens for level 3. Closing that one
  // must not answer again.
  expect([answers, popup.getView()?.getNodeWithName('level_text')?.find('level')?.getComponent(Label)?.text]).toEqual([
    [true],
    '3',
  ]);
  await take();
  expect([answers, popup.getView()]).toEqual([[true], undefined]);
  // With no experience left to spend, the answer is false and comes before the call returns.
  bar.checkUpLevel((gained) => answers.push(gained));
  expect(answers).toEqual([true, false]);
});

// Each event records how many of the reward are unclaimed at that moment. Only the last record
// counts: the reward must be in the save before the final event, or the board would refresh
// without it.
test('shows the rewards of a new level at the board if its window cannot be loaded', async () => {
  fillTable(LevelModel, [{ id: '1', needxp: 3, reward: ['10001'] }]);
  stage.makeUnavailable('gameassets/-views/uplevel/up_level_view');
  const seen: number[] = [];
  const look = () => seen.push(save().unclaimedData.unclaimedItemData.countOf('10001'));
  stage.entry.getManager(EventManager)?.addListener(UpdateUnclaimedDisplayItem, look, stage);
  save().resData.addResource(ResourceType.Exp, 3, { isNotShowAnimation: true });
  const gained = new Promise((answer) => bar.checkUpLevel(answer));
  // Stage time has to pass before the answer is awaited, because waiting for the promise does not
  // advance the stage.
  await stage.seconds(2);
  expect(await gained).toBe(true);
  expect(seen.at(-1)).toBe(1);
});

// Level 2 still has a row with a reward, but level 3 is past the end of the table, so the window
// must show `all_given` instead of looking for a row.
test.each([
  [2, ['next']],
  [3, ['all_given']],
])('shows the next rewards only if there are any, on level %i of a table with two levels', async (level, shown) => {
  fillTable(LevelModel, [
    { id: '1', needxp: 3, reward: ['10001'] },
    { id: '2', needxp: 8, reward: ['10002'] },
  ]);
  save().playerData.level = level;
  const info = stage.controller(LevelInfoViewController);
  info.showView();
  await stage.seconds(1);
  const isSeen = (name: 'next' | 'all_given') => info.getView()?.getNodeWithName(name)?.active;
  expect((['next', 'all_given'] as const).filter(isSeen)).toEqual(shown);
});

// Only one of the two energy labels may be visible. Entering or leaving the board must switch them
// at once, without a frame in between.
test('shows the energy of the current board, and a countdown while it is not full', () => {
  const pill = bar.getView()?.getComponentWithName('power_layer', PowerEntrance);
  const shows = () => [pill?.powerLabel, pill?.chefPowerLabel].map((label) => label?.node.active);
  expect(shows()).toEqual([true, false]);
  BoardController.enterBoard(BoardType.CHEF);
  expect(shows()).toEqual([false, true]);
  BoardController.exitBoard(BoardType.CHEF);
  expect(shows()).toEqual([true, false]);
  const record = save().resData.getPowerRecoverData(ResourceType.Power);
  if (!record || !pill) throw new Error('There is no energy to look at.');
  // `upTime()` is called directly, so no time has to pass. 119 seconds are 1 minute and 59
  // seconds, padded to "01:59". 6000 seconds stay in minutes as "100:00" and are neither cut to
  // two digits nor turned into hours.
  const texts = [119, 59, 6000].map((seconds) => {
    vi.spyOn(record, 'isFull').mockReturnValue(false);
    vi.spyOn(record, 'interval', 'get').mockReturnValue(seconds);
    pill.upTime();
    return pill.countTime?.text;
  });
  expect(texts).toEqual(['01:59', '00:59', '100:00']);
  vi.spyOn(record, 'isFull').mockReturnValue(true);
  pill.upTime();
  expect(pill.countTime?.node.active).toBe(false);
});
