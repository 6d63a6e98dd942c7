/*
 * Tests the pages of the event through their nodes: the opening page, the chain of firecrackers,
 * the exchange of signs with its list of groups, and the tutorials. A new event is opened before
 * each test. The tests write the state they need straight into the record, open a page, tap or
 * drag, and let the time of the stage pass before they check the result. Where the answer of the
 * server matters, a spy on the rules supplies it.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import type { OpeningPageController } from '#activity/kit/pages/openingPage';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { inspection } from '#engine/inspection';
import { classByName, type NewClass } from '#framework/classes/registry';
import '#framework/views/ViewAnimators';
import { GuideManager } from '#guide/GuideManager';
import '#guide/GuideTrigger';
import './BangerWhipView';
import { BangerWhipViewController } from './BangerWhipViewController';
import { whipRulesSeen } from './whipRulesSeen';
import './YearsEvePrayView';
import { YearsEveController } from './YearsEveController';
import { YearsEvePrayViewController } from './YearsEvePrayViewController';

let event: OpenEvent<YearsEveController>;
let rules: YearsEveController;
/**
 * `expect.fail()` throws, so the tests can use the record without checking for undefined.
 */
const data = () => rules.activityData ?? expect.fail();
/** True while the game is busy, for example because touches are blocked. */
const isMasked = () => inspection.busy;
const node = (name: string) => engine.root.find(name);
const text = (name: string) => node(name)?.getComponent(Label)?.text;
const tap = (name: string) => node(name)?.emit('click');

beforeEach(() => {
  event = openEvent(YearsEveController);
  rules = event.rules;
  whipRulesSeen.mark();
});

it('closes the opening page when play ends', async () => {
  // The class is looked up by its name below, so it must be registered first.
  await import('./register');
  const invitation = event.stage.controller(
    classByName('YearsEveEnterViewController') as NewClass<OpeningPageController>,
  );
  invitation.showView();
  await event.stage.seconds(1);
  expect(invitation.isViewVisible).toBe(true);
  await event.at(49);
  expect(invitation.isViewVisible).toBe(false);
});

describe('the chain of firecrackers', () => {
  let page: BangerWhipViewController;
  // `banger` includes the firecrackers that are already on the chain: with 13 and 10, three are
  // left to add.
  const open = async (banger: number, finishCount = 0) => {
    Object.assign(data(), { banger, finishCount });
    page = event.stage.controller(BangerWhipViewController);
    page.gameStart();
    page.showView();
    await event.stage.seconds(2);
  };

  it('gets one with each tap, and all remaining ones with a second tap', async () => {
    await open(13, 10);
    tap('screen_touch');
    await event.stage.seconds(0.3);
    // Shortly after the first tap, the count has not changed yet. The second tap then brings in
    // all three, which gives 13 on the chain and 0 left.
    expect(data().finishCount).toBe(10);
    tap('screen_touch');
    await event.stage.seconds(2);
    expect([data().finishCount, text('count'), isMasked()]).toEqual([13, '0', false]);
  });

  it('gives a sign when it is full, or lets the player add the last one again if the server does not respond', async () => {
    // Imitates a request without an answer: the chain falls back to 15, one short of full, and no
    // sign is returned.
    const ask = vi.spyOn(rules, 'requestExchangeZodiac').mockImplementation(async () => {
      data().finishCount = 15;
      return undefined;
    });
    // Eleven more fill the chain of 16 and leave nine, the number that the successful answer
    // stores below.
    await open(25, 5);
    tap('screen_touch');
    tap('screen_touch');
    await event.stage.seconds(9);
    // A single call shows that the page does not repeat the request by itself. The player must
    // still be able to tap, so no touch block may remain.
    expect([ask.mock.calls.length, text('progress_label'), isMasked()]).toEqual([1, '15/16', false]);
    ask.mockImplementation(async () => {
      Object.assign(data(), { finishCount: 0, banger: 9 });
      return '2110009';
    });
    // Adds the sixteenth firecracker again, which sends the second request.
    tap('screen_touch');
    await event.stage.seconds(7);
    expect([node('receive')?.activeInHierarchy, isMasked()]).toEqual([true, false]);
    tap('receive');
    await event.stage.seconds(1);
    expect([text('progress_label'), text('count'), node('zodiac_panel')?.active]).toEqual(['0/16', '9', false]);
  });

  it('leaves no touch block if the event ends during the explosion', async () => {
    vi.spyOn(rules, 'requestExchangeZodiac').mockResolvedValue('2110001');
    // Only one firecracker is missing, so a single tap completes the chain and starts the
    // explosion.
    await open(16, 15);
    tap('screen_touch');
    await event.at(49);
    // Leaves time for the steps that were still running when the event ended, so that a block they
    // leave behind would be noticed.
    await event.stage.seconds(8);
    expect([page.getView()?.isActive() ?? false, isMasked()]).toEqual([false, false]);
  });
});

it('opens the list of groups with a drag up, and closes it with a drag down', async () => {
  // Without a completed chain, the controller would show a tip and not open the page.
  data().bangerFinishCount = 1;
  const page = event.stage.controller(YearsEvePrayViewController);
  page.gameStart();
  page.showView();
  await event.stage.seconds(2);
  const heights: (number | undefined)[] = [];
  // A positive value drags up. A short and a long drag are tried in both directions. The position
  // is read again each time, because the button may have moved with the list.
  for (const way of [40, -40, 300, -300]) {
    const { x, y } = node('touch_btn')?.worldPosition ?? expect.fail();
    // The y axis of screen coordinates points down.
    const at = (height: number) => ({ id: 1, location: { x, y: height }, screen: { x, y: 1000 - height } });
    engine.touches.start(at(y));
    engine.touches.move(at(y + way));
    engine.touches.end(at(y + way));
    await event.stage.seconds(0.6);
    heights.push(node('reel_mask')?.height);
  }
  // The mask is 640 high when the list is open and 202 when it is closed.
  expect(heights).toEqual([640, 202, 640, 202]);
});

it.each([
  { when: 'the first time', begun: false, spent: false, starts: true, signs: 1 },
  { when: 'again, while the player has its signs', begun: true, spent: false, starts: true, signs: 1 },
  { when: 'not if the signs are used', begun: true, spent: true, starts: false, signs: 0 },
])('starts the tutorial, which gives two signs once: $when', async ({ begun, spent, starts, signs }) => {
  const guides = event.stage.entry.addManager(GuideManager);
  await import('./register');
  data().bangerFinishCount = 1;
  if (begun) event.save.playerData.finishGuides.add('CombineZodiacChecker');
  // The player already has the signs from the first start. A count that stays at 1 proves that
  // they are not given a second time.
  if (begun && !spent) for (const id of ['2110001', '2110009']) rules.addZodiacById(id);
  // In this test, the tutorial is never finished, even if it has started.
  vi.spyOn(guides, 'isGuideCheckerExecuted').mockReturnValue(false);
  const begins = vi.spyOn(guides, 'checkGuideAndExecute');
  const page = event.stage.controller(YearsEvePrayViewController);
  page.gameStart();
  page.showView();
  await event.stage.seconds(2);
  // The spy lets the real method run, so its return value tells whether the tutorial has started.
  expect(begins.mock.results.map(({ value }) => value)).toEqual([starts]);
  expect(['2110001', '2110009'].map((id) => rules.getZodiacCountById(id))).toEqual([signs, signs]);
});

it('keeps the selection until the server has granted the reward', async () => {
  data().bangerFinishCount = 1;
  for (const id of ['2110001', '2110009']) rules.addZodiacById(id);
  const page = event.stage.controller(YearsEvePrayViewController);
  page.gameStart();
  page.showView();
  await event.stage.seconds(2);
  const view = page.getView() ?? expect.fail();
  const pray = vi.spyOn(rules, 'exchangeRewardByGroup').mockResolvedValue('unanswered');
  view.selectTutorialSigns();
  await view.exchangeRewards();
  // The same group is requested again without a new selection, which works only if the unanswered
  // request has left the signs selected.
  await view.exchangeRewards();
  expect(pray.mock.calls).toEqual([
    ['2120002', []],
    ['2120002', []],
  ]);
  pray.mockResolvedValue('granted');
  // Not awaited, because the exchange ends only after its animations, and these need the time that
  // passes in the next line.
  void view.exchangeRewards();
  await event.stage.seconds(12);
  // The granted exchange has cleared the selection, so this call sends nothing and the total stays
  // at 3.
  await view.exchangeRewards();
  expect([pray.mock.calls.length, isMasked()]).toEqual([3, false]);
});

it('reveals a new group in the list, even if a tap skips the animation', async () => {
  // Keeps the last frame name given to each sprite, from which the test tells a hidden sign from a
  // revealed one.
  const pictures = new Map<Sprite | undefined, string>();
  vi.spyOn(Sprite.prototype, 'setFrameByName').mockImplementation(function (this: Sprite, name) {
    pictures.set(this, name);
    return true;
  });
  data().bangerFinishCount = 1;
  for (const id of ['2110001', '2110009']) rules.addZodiacById(id);
  const page = event.stage.controller(YearsEvePrayViewController);
  page.gameStart();
  page.showView();
  await event.stage.seconds(2);
  // Unlocks the group as part of the answer. The page has checked before the request whether the
  // group is known, so it still treats it as new.
  vi.spyOn(rules, 'exchangeRewardByGroup').mockImplementation(async (groupId) => {
    data().unlockGroup.push(groupId);
    return 'granted';
  });
  // The second row of the list holds the group of the two tutorial signs.
  const signs = node('group_layout')?.children[1]?.find('zodiac_layout')?.children ?? [];
  const shown = () => signs.map((sign) => pictures.get(sign.find('icon')?.getComponent(Sprite)));
  expect(shown()).toEqual(['unknown', 'unknown']);
  page.getView()?.selectTutorialSigns();
  void page.getView()?.exchangeRewards();
  await event.stage.seconds(0.5);
  // The tap comes while the first step is still playing, long before the flip. The pictures can
  // therefore only come from the final callback of the animation.
  event.stage.tap();
  await event.stage.seconds(0.5);
  vi.restoreAllMocks();
  expect(shown()).toEqual(['z2110001', 'z2110009']);
});

it.each([true, false])(
  'opens the page without a firecracker only if the tutorial has started before: %s',
  async (begun) => {
    const guides = event.stage.entry.addManager(GuideManager);
    const { openWhip } = await import('./YearsEveEntrance');
    const whip = event.stage.controller(BangerWhipViewController);
    data().banger = 0;
    // The only difference between the two cases: the tutorial counts as begun, though not as
    // finished.
    if (begun) event.save.playerData.finishGuides.add('YearsEveCreateChecker');
    // In this test, the tutorial is never finished, even if it has started.
    vi.spyOn(guides, 'isGuideCheckerExecuted').mockReturnValue(false);
    openWhip();
    // With no firecrackers, the page may open only for a player who has to continue the tutorial.
    expect(whip.isViewVisible).toBe(begun);
  },
);
