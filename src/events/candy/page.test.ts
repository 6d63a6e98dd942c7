/*
 * Plays the candy town as a player would: the tests click nodes by name, let time pass on the
 * stage, then compare labels and windows with the record of the rules. Before each test a running
 * match is written to `shownTownStore` and the page is opened, so a test starts with 40 candies
 * and a first house that costs 10. Where a test needs an answer from the server, a spy on
 * `rules.town` gives it. The seconds after a click matter, because a check that comes too early
 * would see the page in the middle of a change.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { ActivityManager } from '#activity/ActivityManager';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { MergeResult } from '#board/rules/MergeResult';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { ZERO } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { classByName, type NewClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { PrefUtils } from '#framework/host/PrefUtils';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { loadTexts } from '#hosts/headless/contentFiles';
import { RewardManager } from '#shell/rewards/RewardManager';
import '#framework/views/ViewAnimators';
import { CandyController } from './CandyController';
import { CandyEntrance } from './CandyEntrance';
import { CandyMatchState } from './CandyMatchData';
import './CandyPopRewardView';
import { CandyPopRewardViewController } from './CandyPopRewardViewController';
import './CandyView';
import { CandyViewController } from './CandyViewController';
import './CandyFinalRewardView';
import './CandyFinalRewardViewController';
import { shownTownStore } from './shownTownStore';
import './register';
import { invitationSeen } from './seen';

let event: OpenEvent<CandyController>;
let rules: CandyController;
/**
 * Both stay undefined until `beforeEach` fills them, hence `page?.` and `house?.` in the tests.
 */
let [page, house]: readonly BaseViewController[] = [];
/**
 * Looks the record up at each call instead of keeping it from the setup. A missing record fails
 * the test at once.
 */
const data = () => rules.record ?? expect.fail();
const node = (of: BaseViewController | undefined, name: string) => of?.getView()?.boundNode.find(name);
const text = (of: BaseViewController | undefined, name: string) => node(of, name)?.getComponent(Label)?.text;
/**
 * Emits the click on the node itself, without a touch at a position. The check before it is
 * therefore what proves that the button is active, with all its parents.
 */
const press = async (of: BaseViewController | undefined, name: string, seconds: number) => {
  expect(node(of, name)?.activeInHierarchy).toBe(true);
  node(of, name)?.emit('click');
  await event.stage.seconds(seconds);
};
/**
 * True while the mask over the top interface blocks touches. Without a container or mask it
 * returns false, which counts as not blocked.
 */
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;

/** The town as stored on the device. The test has no server. */
const list = [1, 2, 3, 4, 5, 6, 7].map((roomId) => ({
  ...{ roomId, occupyUser: roomId === 2 ? 'a' : '', occupyCost: 30, arriveCost: 10 },
  ...{ bigReward: roomId < 7 ? '1242031' : '', freeReward: roomId < 7 ? '1242021' : '' },
}));
/**
 * Ranks and colors run from 1 to 4. Only 'a' has left the start: he is at building 2, the one that
 * `list` gives to him. The names are longer than four characters, so that the tip of a house has
 * to shorten them.
 */
const rankList = ['a', 'me', 'b', 'c'].map((userId, i) => ({
  ...{ rankId: i + 1, userId, userName: `小猫咪${userId}的朋友`, value: userId === 'a' ? 2 : 0, color: i + 1, flag: 0 },
}));

// The tests compare labels with real texts such as '好的', so the texts have to be there before a
// page is shown.
beforeAll(loadTexts);
beforeEach(async () => {
  event = openEvent(CandyController, { startsRules: true });
  rules = event.rules;
  // Has to equal an id in `rankList`, or the player would not be one of the four in the town.
  event.save.playerData.userId = 'me';
  PrefUtils.setBool('candy_view_show_first', false);
  // The match has to count as running. In the state WAITING the player would first have to join
  // one.
  data().matchState = CandyMatchState.MATCHING;
  // Comes before `showView`, so that the page finds a town when it opens.
  shownTownStore.write({ list, rankList });
  page = event.stage.controller<BaseViewController>(CandyViewController);
  house = event.stage.controller<BaseViewController>(CandyPopRewardViewController);
  await event.at(1);
  page.showView();
  await event.stage.seconds(6);
});

test('drives to a house and shows its free reward without a connection', async () => {
  expect([text(page, 'btn_candy_num'), text(page, 'candy_num')]).toEqual(['10', '40']);
  await press(page, 'go_btn', 4);
  // The drive costs the `arriveCost` of building 1: 40 - 10 = 30. The free reward is noted as
  // received on arrival, before its window is closed.
  expect(data()).toMatchObject({ currentBuild: 1, candyNum: 30, receivedFreeId: [1] });
  expect(house?.isViewVisible).toBe(true);
  await event.stage.seconds(3);
  house?.hideView();
  await event.stage.seconds(2);
  expect([isMasked(), text(page, 'candy_num')]).toEqual([false, '30']);
  expect(rules.town.matchRoomData.rankList.find(({ userId }) => userId === 'me')?.value).toBe(1);
});

test('unblocks touches if the page closes during a drive, and does not drive without enough candies', async () => {
  // The second click comes during the first drive and must not start another one. Two drives would
  // end at building 2 with 20 candies, not at building 1 with 30.
  node(page, 'go_btn')?.emit('click');
  node(page, 'go_btn')?.emit('click');
  await event.stage.seconds(0.5);
  // Half a second is too short for the drive to end on the page. The drive still counts in the
  // record, and the mask must not stay behind.
  page?.hideView();
  await event.stage.seconds(6);
  expect([data().currentBuild, data().candyNum, isMasked()]).toEqual([1, 30, false]);
  // One candy less than the price of 10: `forward` returns undefined, and neither the candies nor
  // the building change.
  data().candyNum = 9;
  expect([rules.town.forward(), data().candyNum, data().currentBuild]).toEqual([undefined, 9, 1]);
});

test('exchanges only big rewards that no other player has, and only at the house where the car is', async () => {
  // Stands for a server that does not grant the exchange, and records for which buildings it was
  // asked.
  const exchange = vi.spyOn(rules.town, 'occupyRoom').mockResolvedValue('failed');
  // First case: the car is at the right house, but 'a' already has the big reward of building 2.
  data().currentBuild = 2;
  house?.showView(2);
  await event.stage.seconds(1);
  expect(text(house, 'tip')).toBe('大奖被 小猫咪a 换走了');
  await press(house, 'expensiveItem', 0.1);
  expect(text(house, 'go_label')).toBe('好的');
  await press(house, 'go_btn', 1);
  // Second case: the reward of building 3 is available, but the car is still at building 2.
  house?.showView(3);
  await event.stage.seconds(1);
  await press(house, 'expensiveItem', 0.1);
  await press(house, 'go_btn', 1);
  expect(exchange).not.toHaveBeenCalled();
  // Third case: the reward is available and the car is there. Only now may the exchange be called,
  // once and with building 3.
  data().currentBuild = 3;
  house?.showView(3);
  await event.stage.seconds(1);
  await press(house, 'expensiveItem', 0.1);
  await press(house, 'go_btn', 1);
  // The window stays open, so that the player can try again if the server has not responded.
  expect([exchange.mock.calls, house?.isViewVisible, isMasked()]).toEqual([[[3]], true, false]);
});

test('shows that another player was faster as soon as the window of the house closes', async () => {
  const hasGift = () => node(page, 'building_3')?.find('gift_sign')?.active;
  node(page, 'location_3')?.find('btn')?.emit('click');
  await event.stage.seconds(1);
  const changedList = list.map((each) => (each.roomId === 3 ? { ...each, occupyUser: 'b' } : each));
  // Replaces the getter itself, so that whoever reads the town from now on sees 'b' as the owner
  // in building 3. The event below tells the page that the data has changed.
  vi.spyOn(rules.town, 'matchRoomData', 'get').mockReturnValue({ list: changedList, rankList });
  event.stage.entry.getManager(EventManager)?.dispatchEvent(EventName.CANDY_DATA_CAHNGE);
  await event.stage.seconds(1);
  // While the window is open, the page behind it keeps the gift sign. It is removed only after
  // `hideView`.
  expect([house?.isViewVisible, hasGift()]).toEqual([true, true]);
  house?.hideView();
  await event.stage.seconds(1);
  expect(hasGift()).toBe(false);
});

test('animates the picture of an exchanged reward, and no other picture of the page', async () => {
  vi.spyOn(rules.town, 'occupyRoom').mockResolvedValue('done');
  data().currentBuild = 3;
  node(page, 'location_3')?.find('btn')?.emit('click');
  await event.stage.seconds(1);
  await press(house, 'expensiveItem', 0.1);
  // The spy starts after the window has opened, so that it records just the calls that follow the
  // exchange.
  const showReward = vi.spyOn(RewardManager, 'showReward');
  await press(house, 'go_btn', 2);
  // Other nodes are named 'icon' too, so the expected sprite is found through its parent
  // `exchange_reward`. The list below must hold this one sprite and nothing else.
  const flyingPicture = node(page, 'exchange_reward')?.child('icon')?.getComponent(Sprite);
  const shownOnPage = showReward.mock.calls.filter(([sprite]) => sprite?.node.name === 'icon');
  expect(shownOnPage.map(([sprite]) => sprite)).toEqual([flyingPicture]);
});

test('shows the rewards if play ends while the player is in the town, then a medal for each match', async () => {
  const { stage } = event;
  const [gifts, farewell] = ['CandyFinalRewardViewController', 'CandyEnterPanelViewController'].map((name) =>
    stage.controller(classByName(name) as NewClass<BaseViewController>),
  );
  const [gift] = FunctionsUtils.convertConfigPropsToPbDatas('1242031');
  // The final reward is given here in place of the server's answer. With an empty list there would
  // be no gift to show.
  vi.spyOn(rules.town, 'windUp').mockResolvedValue(gift ? [gift] : []);
  // `isOver` in register.ts requires this flag. Without it the page with the medals would not be
  // due.
  invitationSeen.mark();
  page?.gameStart();
  // One place for each finished match. The places repeat, and each must still get its own medal:
  // nine entries, nine medals.
  data().rankidList = [1, 2, 3, 4, 1, 2, 3, 4, 1];
  house?.showView(1);
  await stage.seconds(1);
  // Another event ends at the same time.
  const [run] = ActivityManager.data ?? expect.fail();
  // The other event is put first in the list, so that the end of the town is also handled when it
  // is not the first to end.
  if (run) ActivityManager.data = [{ ...run, activityId: '2', type: 32 }, run];
  event.stage.entry.getManager(ActivityManager)?.applyList();
  await stage.seconds(1);
  await event.at(49);
  // The rewards come first and alone: the town and the window of the house are closed by then. The
  // page with the medals follows when the rewards are closed.
  expect([gifts?.isViewVisible, house?.isViewVisible, page?.isViewVisible]).toEqual([true, false, false]);
  gifts?.hideView();
  await stage.seconds(3);
  expect(node(farewell, 'medals')?.children).toHaveLength(9);
});

// Unlike the test above, no reward is prepared, so the windows have to close without a reward
// window that takes their place.
test('closes the town and the window of a house when play ends, even if there are no rewards', async () => {
  page?.gameStart();
  house?.showView(1);
  await event.stage.seconds(1);
  expect(house?.isViewVisible).toBe(true);
  await event.at(49);
  expect([house?.isViewVisible, page?.isViewVisible]).toEqual([false, false]);
});

test('increases the number on the jar when a candy arrives, and never decreases it', async () => {
  const { stage } = event;
  stage.controller(classByName('CandyPassCardViewController') as NewClass<BaseViewController>);
  const template = await stage.entry
    .getManager(AssetsManager)
    ?.loadPrefabAsync('remote/-candy/entrance/candy_entrance');
  const jar = new CandyEntrance();
  jar.bindNode(instantiate(template ?? expect.fail()));
  // Collects each text of the label once per change. A number that went down and up again would
  // add entries and fail the comparison at the end.
  const shown: (string | undefined)[] = [];
  const look = () => {
    const score = jar.getComponentWithName('score', Label)?.text;
    if (score !== shown.at(-1)) shown.push(score);
  };
  look();
  // Two merges give one candy. The record has 41 at once, while the label still shows 40 until the
  // candy has flown to the jar.
  for (let merge = 0; merge < 2; merge++) rules.countMerge(MergeResult.success.setNextItemId('10003'), ZERO);
  expect(data().candyNum).toBe(41);
  // Looks at the label every 0.1 seconds for 4 seconds, so that a wrong number in between is
  // noticed as well.
  for (let frame = 0; frame < 40; frame++) {
    look();
    await stage.seconds(0.1);
  }
  expect(shown).toEqual(['40/100', '41/100']);
});
