/*
 * Tests the page of the wheel together with its real rules on a simulated stage. Each test starts
 * with a new event and 500 shells, clicks nodes of the prefab, lets stage time pass, and then
 * compares what the page shows with what the record contains. Chance is removed only where a test
 * needs a certain result, by limiting the fields that the rules can draw from.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import view from '#content/prefabs/remote/-activity/-goddessday/main/prefab/goddess_day_view';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import '#framework/views/ViewAnimators';
import { JackpotType, SpecialType } from './GoddessDayArg';
import { GoddessDayController } from './GoddessDayController';
import './GoddessDayView';
import { GoddessDayViewController } from './GoddessDayViewController';

const PATH = 'remote/-activity/-goddessday/main/prefab/goddess_day_view';
/**
 * Must be longer than the whole animation of a spin, because the tests expect the mask to be gone
 * after this time.
 */
const SPIN_SECONDS = 12;

let event: OpenEvent<GoddessDayController>;
let wheel: GoddessDayController;
let page: GoddessDayViewController;
/**
 * `expect.fail()` throws, so a missing record or node ends the test here instead of in a later
 * comparison.
 */
const data = () => wheel.record ?? expect.fail();
const node = (name: 'spin_btn' | 'price' | 'shells') => page.getView()?.getNodeWithName(name) ?? expect.fail();
const told = (name: 'price' | 'shells') => node(name).getComponent(Label)?.text;
/** True if touches are blocked. */
const isMasked = () => Entry.instance?.viewContainerForLayer(ViewLayer.Top).find('mask')?.activeInHierarchy ?? false;
/**
 * Counts the highlighted fields of all three rings together, so a highlight left on another ring
 * would also be noticed.
 */
const lit = () =>
  [1, 2, 3].flatMap((ring) =>
    (engine.root.find(`ring_${ring}`)?.children[0]?.children ?? []).filter((field) => field.child('chosen')?.active),
  ).length;
const open = async () => {
  page.showView();
  await event.stage.seconds(1);
};
/** Limits the next spins on one ring to fields of one kind. */
const limitSpins = (ring: JackpotType, special: SpecialType) => {
  // Keeps the real method before the spy replaces it. Calling `wheel.rings.openFieldsOn` inside
  // the mock would recurse endlessly, and the detached method needs `call` to get its `this`.
  const { openFieldsOn } = wheel.rings;
  vi.spyOn(wheel.rings, 'openFieldsOn').mockImplementation((asked) =>
    openFieldsOn.call(wheel.rings, asked).filter((field) => asked !== ring || field.special === special),
  );
};

beforeEach(() => {
  event = openEvent(GoddessDayController, { startsRules: true });
  wheel = event.rules;
  event.stage.prefab(PATH, view);
  page = event.stage.controller(GoddessDayViewController);
  page.gameStart();
  event.save.resData.setResourceByType(ResourceType.Shell, 500);
});

// Removes the limit set by `limitSpins`, which would otherwise last beyond its test.
afterEach(() => {
  vi.restoreAllMocks();
});

// The number of shells stays at 199 for both attempts, so only `unlockWheel` can make the
// difference.
it('opens for players who know the wheel', async () => {
  event.save.resData.setResourceByType(ResourceType.Shell, 199);
  page.enter();
  await event.stage.seconds(1);
  expect(page.getView()).toBeUndefined();
  wheel.unlockWheel();
  page.enter();
  await event.stage.seconds(1);
  expect(page.getView()?.isActive()).toBe(true);
});

it('spins once for two taps, and shows the price of the next ring', async () => {
  limitSpins(JackpotType.Normal, SpecialType.NextCircle);
  await open();
  expect([told('price'), told('shells')]).toEqual(['5', '500']);
  for (let tap = 0; tap < 2; tap++) node('spin_btn').emit('click');
  // The rules have already moved to the middle ring while the animation is still running. The mask
  // is on by then as well.
  expect([wheel.ring, isMasked()]).toEqual([JackpotType.Middle, true]);
  await event.stage.seconds(SPIN_SECONDS);
  // 500 - 5 = 495 proves that the second tap cost nothing. The price of 15 belongs to the middle
  // ring.
  expect([told('price'), told('shells'), lit(), isMasked()]).toEqual(['15', '495', 1, false]);
});

// Starts with two conches, so the spin brings the third. The count stays at 3 while the page is
// closed, and drops to 0 when the next opening grants the prize.
it('grants a large prize at the next opening if the page was closed during the spin', async () => {
  data().conch = 2;
  limitSpins(JackpotType.Normal, SpecialType.Conch);
  await open();
  node('spin_btn').emit('click');
  await event.stage.seconds(2);
  page.hideView();
  await event.stage.seconds(SPIN_SECONDS);
  expect([page.getView()?.isActive() ?? false, isMasked(), data().conch]).toEqual([false, false, 3]);
  // Read after the spin and before the reopening, so the increase can come only from the opening.
  const energy = event.save.resData.getResourceByType(ResourceType.Power);
  await open();
  expect(data().conch).toBe(0);
  expect(event.save.resData.getResourceByType(ResourceType.Power)).toBeGreaterThan(energy);
});

it('closes at the end of the event during a spin, and leaves no mask', async () => {
  await open();
  node('spin_btn').emit('click');
  await event.stage.seconds(1);
  await event.at(49);
  await event.stage.seconds(SPIN_SECONDS);
  // The result of the interrupted spin stays in the record although its animation never finished.
  expect([page.getView()?.isActive() ?? false, isMasked(), data().results.length]).toEqual([false, false, 1]);
  await open();
  expect(page.getView()?.isActive() ?? false).toBe(false);
});

it('creates no more nodes and tweens with each spin', async () => {
  await open();
  const count = () => [engine.tweens.count, engine.scheduler.count, engine.root.find('wheel')?.children.length];
  const spins = async (times: number) => {
    for (let spin = 0; spin < times; spin++) {
      // Refills the shells before each spin, so that no spin fails for lack of them.
      event.save.resData.setResourceByType(ResourceType.Shell, 500);
      node('spin_btn').emit('click');
      await event.stage.seconds(SPIN_SECONDS);
    }
    return count();
  };
  // The baseline is taken after three spins, so that nodes created once at first use don't count
  // as growth. The 15 results are these 3 and the 12 that follow.
  const few = await spins(3);
  expect(await spins(12)).toEqual(few);
  expect(data().results).toHaveLength(15);
});
