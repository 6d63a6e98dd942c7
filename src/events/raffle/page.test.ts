/*
 * Runs the real raffle window on a headless stage, with the server's answers replaced by spies on
 * the controller. The tests cover the contact picture for each prize, a request that the player
 * walks away from, and the list of tickets. Each moves the event to a point before or after the
 * draw with `at`, opens the window and lets stage time pass before it checks nodes.
 */
import { expect, it, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { engine } from '#engine/Engine';
import { delayPromise } from '#framework/utils/GameUtils';
import '#framework/views/ViewAnimators';
import { blankFrame } from '#hosts/headless/Stage';
import { WXPlatform } from '#hosts/mini/wechat/WXPlatform';
import { PlatformManager } from '#platform/PlatformManager';
import { make } from '#schema/codec';
import { NsShowTicketValentineSchema } from '#schema/pb';
import { WxShareViewController } from '#social/wechat/WxShareViewController';
import { LoverRaffleController } from './LoverRaffleController';
import { RaffleResult } from './LoverRaffleData';
import './LoverRaffleView';
import { LoverRaffleViewController } from './LoverRaffleViewController';

const { One, Two, Three } = RaffleResult;

it.each([
  [One, 'first_code'],
  [Two, 'second_code'],
  [Three, undefined],
])('shows a contact on WeChat only for the two highest prizes: prize %i', async (rewardLevel, place) => {
  const { stage, rules, at } = openEvent(LoverRaffleController);
  PlatformManager.instance.platform = new WXPlatform({ env: { USER_DATA_PATH: 'wxfile://usr' } });
  const codes = stage.controller(WxShareViewController);
  // Returns a blank frame at once, so that the picture doesn't depend on a download.
  vi.spyOn(codes, 'cacheRemoteImage').mockImplementation(async ({ path }) => blankFrame(path).addRef());
  const news = make(NsShowTicketValentineSchema, { rewardLevel, ticketList: [7], totalTicket: 9 });
  // Replacing this one getter is enough, because `tickets`, `result` and `isSettled` are all
  // derived from it.
  vi.spyOn(rules, 'valentineData', 'get').mockReturnValue(news);
  await at(49);
  const page = stage.controller(LoverRaffleViewController);
  page.showByItself();
  await stage.seconds(2);
  // Collects every contact node with a visible picture, so a picture in the wrong place fails the
  // test as well as a missing one.
  const seen = ['first_code', 'second_code'].filter((name) => {
    const node = page.getView()?.boundNode.find(name);
    return node?.activeInHierarchy && node.child('image')?.active;
  });
  expect(seen).toEqual(place ? [place] : []);
});

it.each([false, true])(
  'does not open if the player has opened something else during the request: %s',
  async (hasGone) => {
    const { stage, rules, at } = openEvent(LoverRaffleController);
    await at(1);
    // The answer takes one second. An empty state is enough to open the window, as
    // `showViewWithJudge` only checks that there is one.
    vi.spyOn(rules, 'loadState').mockImplementation(() =>
      delayPromise(1).then(() => make(NsShowTicketValentineSchema)),
    );
    const page = stage.controller(LoverRaffleViewController);
    stage.tap();
    void page.showViewWithJudge();
    // Half a second is in the middle of the request, so `cancelAll` takes effect before the
    // answer. The two seconds after it let the request end and the window open.
    await stage.seconds(0.5);
    if (hasGone) page.viewManager?.windowRequests.cancelAll();
    await stage.seconds(2);
    expect(page.isViewVisible).toBe(!hasGone);
  },
);

it('lets the player close the list of tickets, and closes it when the result appears', async () => {
  const { stage, rules, at } = openEvent(LoverRaffleController);
  const state = make(NsShowTicketValentineSchema, { rewardLevel: RaffleResult.ToBeSettled, ticketList: [7] });
  // Returns the same object each time, so setting `state.rewardLevel` later changes the result
  // without another spy.
  vi.spyOn(rules, 'valentineData', 'get').mockImplementation(() => state);
  await at(1);
  const page = stage.controller(LoverRaffleViewController);
  page.showByItself();
  await stage.seconds(2);
  const find = (name: string) => page.getView()?.boundNode.find(name) ?? expect.fail(name);
  // Taps whichever node is on top at the centre of the button. If the open list covered the
  // button, the second tap would not close the list.
  const tapTickets = () => engine.touches.topNodeAt(find('check_btn').worldBounds.center)?.emit('click');
  // Three taps open, close and reopen the list, so it is open when the result arrives.
  const isListOpen = [true, true, true].map(() => {
    tapTickets();
    return find('raffle_content').active;
  });
  await at(49);
  state.rewardLevel = RaffleResult.None;
  // Changing the state dispatches no event, so the refresh is called directly. The panel changes
  // from `reward_node` to `no_reward`, which closes the list and gives the last `false`.
  page.getView()?.refresh();
  expect([...isListOpen, find('raffle_content').active]).toEqual([true, false, true, false]);
});
