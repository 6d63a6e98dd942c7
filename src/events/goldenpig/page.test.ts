/*
 * Tests the page together with its rules: taps are sent to nodes of the real prefab, the stage
 * moves time forward, and the checks compare labels with saved data. Each test starts with a new
 * event, 2000 beans and a fixed list of winning draws. `open` must run before the first tap,
 * because the nodes are found through the view.
 */
import { beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import view from '#content/prefabs/remote/-activity/-goldenpig/activity/prefab/golden_pig_activity_view';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { loadTexts } from '#hosts/headless/contentFiles';
import '#framework/views/ViewAnimators';
import './GoldenPigActivityView';
import { GoldenPigActivityViewController } from './GoldenPigActivityViewController';
import { GoldenPigController } from './GoldenPigController';

let event: OpenEvent<GoldenPigController>;
let pig: GoldenPigController;
let page: GoldenPigActivityViewController;
const data = () => pig.activityData ?? expect.fail();
const node = (name: string) => page.getView()?.boundNode.find(name);
const text = (name: string) => node(name)?.getComponent(Label)?.text;
const energy = () => event.save.resData.getResourceByType(ResourceType.Power);
/** True if touches are blocked. */
const isMasked = () => engine.root.find('mask')?.activeInHierarchy ?? false;
/**
 * Emits the click directly on the node, so a mask does not stop it. That is why `isMasked` is
 * checked separately. If the node is missing, nothing happens and no error is raised.
 */
const tap = (name: string) => node(name)?.emit('click');
const open = async () => {
  page.showView();
  await event.stage.seconds(2);
};

beforeAll(loadTexts);
beforeEach(async () => {
  event = openEvent(GoldenPigController);
  pig = event.rules;
  event.stage.prefab('remote/-activity/-goldenpig/activity/prefab/golden_pig_activity_view', view);
  page = event.stage.controller(GoldenPigActivityViewController);
  page.gameStart();
  event.save.resData.setResourceByType(ResourceType.GoldenPig, 2000);
  // Replaces the random list: the first pig needs two draws, the second pig one.
  Object.assign(data(), { lotteryArr: [2, 1], lotteryArrIndex: 0 });
});

it('counts a card immediately, and grants the reward of the pig after three hits', async () => {
  await open();
  tap('lottery_btn');
  // Checked without waiting, so the draw must be saved during the tap. The label still shows 5 and
  // changes only with the animation.
  expect([data().times, text('power_count')]).toEqual([1, '5']);
  // This tap comes during the animation and must be ignored. The check below still finds one draw
  // and 2000 - 400 = 1600 beans.
  tap('lottery_btn');
  await event.stage.seconds(8);
  expect([data().times, text('power_count'), text('lottery_btn_label')]).toEqual([1, '10', '1600']);
  tap('lottery_btn');
  await event.stage.seconds(6);
  const before = energy();
  for (const blow of [1, 2, 3, 4]) {
    // The energy must not change before the third hit. It must already be there when the fourth
    // tap comes, without any wait. The hammer came with draw 2, so the reward is 5 * 2 = 10.
    expect(energy()).toBe(blow < 4 ? before : before + 10);
    tap('hit_btn');
  }
  // Leaves time for the breaking animation. The total of 10 afterwards also proves that the fourth
  // tap granted nothing more.
  await event.stage.seconds(4);
  expect([energy() - before, data().loop, text('power_count'), node('pig_mask')?.active]).toEqual([10, 1, '5', false]);
});

it('can be closed at any time, and keeps a pig that was hit until it is broken', async () => {
  // The first card finds the hammer, so the page can be closed while a reward is waiting.
  data().lotteryArr = [1, 1];
  await open();
  tap('lottery_btn');
  await event.stage.seconds(1);
  page.hideView();
  await event.stage.seconds(1);
  expect([page.getView()?.isActive(), isMasked(), data().hasReward]).toEqual([false, false, true]);
  await open();
  expect(node('hit_btn')?.active).toBe(true);
  tap('hit_btn');
  page.hideView();
  await open();
  const before = energy();
  const shown = vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewReOrder');
  // No time passes between these taps or before the page closes, so the reward can't depend on a
  // finished animation.
  for (const _ of [1, 2, 3]) tap('hit_btn');
  page.hideView();
  await event.stage.seconds(3);
  expect([energy() - before, data().hasReward, isMasked()]).toEqual([5, false, false]);
  // If the player closes the page during the last hit, the reward is shown afterwards.
  expect(shown.mock.calls.map(([prize = []]) => prize.map(({ amount }) => amount))).toEqual([[5, 3]]);
});

it('skips the animation after a touch', async () => {
  await open();
  tap('lottery_btn');
  for (const _ of [1, 2]) {
    // Both rounds take 1.6 seconds together. The test without touches waits 8 seconds for the same
    // draw.
    await event.stage.seconds(0.2);
    event.stage.tap();
    await event.stage.seconds(0.6);
  }
  expect(text('power_count')).toBe('10');
  tap('lottery_btn');
  // The second draw finds the hammer, which proves that the page accepted the tap.
  expect(data().hasReward).toBe(true);
});

it('shows the pack if the player has too few beans, and removes none', async () => {
  const sells = vi.spyOn(page, 'showGiftView').mockReturnValue();
  // One bean less than a draw costs, so the page must show that 1 is missing.
  event.save.resData.setResourceByType(ResourceType.GoldenPig, 399);
  await open();
  expect([text('told'), text('price')]).toEqual(['还差', '1']);
  tap('lottery_btn');
  await event.stage.seconds(0.5);
  // The pack comes with a delay: not yet after 0.5 seconds, but within 1.5 seconds after the tap.
  expect(sells).not.toHaveBeenCalled();
  await event.stage.seconds(1);
  expect([sells.mock.calls.length, pig.beans, data().times]).toEqual([1, 399, 0]);
});

it('closes at the end of the event, but stays available for players who have drawn', async () => {
  await open();
  await event.at(49);
  await event.stage.seconds(1);
  expect(page.isViewVisible).toBe(false);
  // Sets the clock back into the time of play, to make the one draw that keeps the page available
  // at 49.
  await event.at(47);
  pig.lotteryReward();
  await event.at(49);
  await open();
  expect(page.getView()?.isActive()).toBe(true);
  tap('lottery_btn');
  expect(data().hasReward).toBe(true);
});
