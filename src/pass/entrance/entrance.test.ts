/*
 * Binds a small order bar cell to a real pass and checks what the player sees between earning
 * points and the page opening. `cell()` opens the event and replaces `showView` with a recorder,
 * so it must run before a test uses `event`. Each test then earns points and lets stage time pass:
 * 0.3 s of delay, 1.5 s of moving icons and 1 s of counting make about 2.8 s by default. The
 * labels, the reached level and the recorded calls show how far the follower has come.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { EventCell } from '#activity/kit/widgets/EventCell';
import { eventCell } from '#content/prefabs/kit/event';
import { icon } from '#content/prefabs/kit/picture';
import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { instantiate } from '#engine/prefab/instantiate';
import { FrameworkEvent } from '#framework/constants/FrameworkDefine';
import { EventManager } from '#framework/hooks/EventManager';
import { type OpenPass, openPass } from '../testing/openPass';
import { followPass, type PassCellOptions, type PassFollower } from './followPass';

/* Tests `followPass` with the pass of the main board. */

const TEMPLATE = 'remote/test/coins';
const FROM = { x: 100, y: 200 };

let event: OpenPass;

class CoinCell extends EventCell {
  protected readonly template = TEMPLATE;
  private pass: PassFollower | undefined;

  constructor(private readonly ways: PassCellOptions) {
    super();
  }

  protected get rules() {
    return event.rules;
  }

  override onInit(): void {
    // Set before `super.onInit()`, so that a `refresh()` made from there already reaches the
    // follower.
    this.pass = followPass(this, () => event.rules, this.ways);
    super.onInit();
  }

  protected openPage(): void {}

  protected refresh(): void {
    this.pass?.refresh();
  }
}

async function cell(ways: PassCellOptions = {}): Promise<CoinCell> {
  event = openPass();
  event.stage.prefab(TEMPLATE, eventCell('coins', { shows: icon('coin', 80), pass: true }));
  const made = new CoinCell(ways);
  made.bindNode(instantiate((await made.loadPrefab()) as Prefab));
  // The page never really opens, so `isViewVisible` changes only where a test sets it.
  vi.spyOn(event.rules, 'showView').mockImplementation(() => {});
  return made;
}

const wordsOf = (view: CoinCell, label: 'level$Label' | 'progress$Label') =>
  view.getComponentWithName(label, Label)?.text;
const words = (view: CoinCell) => wordsOf(view, 'progress$Label');

afterEach(() => {
  vi.restoreAllMocks();
});

it('shows points when they have arrived, and opens the pass for a new level', async () => {
  const landed = vi.fn();
  const view = await cell({ onIconsArrived: landed });
  event.rules.earn(4, FROM);
  // The pass has the 4 points at once, but the cell keeps its old text until the icons have
  // landed.
  expect([event.rules.passCardValue, words(view), landed.mock.calls.length]).toEqual([4, '0/10', 0]);
  await event.stage.seconds(3.2);
  expect(words(view)).toBe('4/10');
  expect(landed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ addValue: 4 }));
  expect(event.rules.showView).not.toHaveBeenCalled();
  // 4 + 8 = 12 points pass the 10 of the first level, so this time the page must open.
  event.rules.earn(8, FROM);
  await event.stage.seconds(3.2);
  expect(event.rules.reachedLevels).toBe(2);
  expect(event.rules.showView).toHaveBeenCalledExactlyOnceWith(true);
});

// The last column lists the expected arguments of each `showView` call. Opening any view drops the
// pending new level only if the page of the pass is visible at that moment.
it.each([
  ['is shown after the event has finished something else', false, [[true]]],
  ['is not shown again if the player has already opened the pass', true, []],
])('a new level %s', async (_what, isPass, shown) => {
  let isBusy = true;
  await cell({ isBusy: () => isBusy });
  event.rules.earn(12, FROM);
  await event.stage.seconds(4);
  isBusy = false;
  const events = event.stage.entry.getManager(EventManager);
  event.rules.isViewVisible = isPass;
  events?.dispatchEvent(FrameworkEvent.OpenView, 'AnyView');
  event.rules.isViewVisible = false;
  events?.dispatchEvent(FrameworkEvent.HideView, 'AnyView');
  // Covers the 0.1 s that the follower waits after a view is hidden.
  await event.stage.seconds(0.3);
  expect(vi.mocked(event.rules.showView).mock.calls).toEqual(shown);
});

it("does not open the pass while it can't be played", async () => {
  await cell();
  event.rules.earn(12, FROM);
  // The pass must be playable when the points are reported, or the follower would only refresh the
  // cell. After 1 s the icons are still moving, so the change below takes effect before the level
  // is checked.
  await event.stage.seconds(1);
  const isPlayable = vi.spyOn(event.rules, 'isPlayable', 'get').mockReturnValue(false);
  await event.stage.seconds(3);
  expect(event.rules.showView).not.toHaveBeenCalled();
  // The refused attempt left the new level pending, so the next hidden view is enough to open the
  // page.
  isPlayable.mockRestore();
  event.stage.entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.HideView, 'AnyView');
  await event.stage.seconds(0.3);
  expect(event.rules.showView).toHaveBeenCalledExactlyOnceWith(true);
});

it("waits for the event's own animation, and opens the pass when the event has finished", async () => {
  // Replaced by the real resolver once `fly` is called. Until `land()` runs, the points count as
  // still on their way.
  let land = () => {};
  let isBusy = true;
  const fly = vi.fn(() => new Promise<void>((resolve) => (land = resolve)));
  const view = await cell({ animateIcons: fly, isBusy: () => isBusy });
  event.rules.earn(12, FROM);
  await event.stage.seconds(6);
  expect([fly.mock.calls.length, words(view), event.rules.reachedLevels]).toEqual([1, '0/10', 1]);
  land();
  await event.stage.seconds(2);
  // A busy event makes the follower refresh the cell at once instead of leaving that until the
  // page closes. Of the 12 points, 10 belong to the finished level, which leaves 2 of 14.
  expect([event.rules.reachedLevels, vi.mocked(event.rules.showView).mock.calls]).toEqual([2, []]);
  // The cell now shows the progress to the next level.
  expect([wordsOf(view, 'level$Label'), words(view)]).toEqual(['3', '2/14']);
  isBusy = false;
  event.stage.entry.getManager(EventManager)?.dispatchEvent(FrameworkEvent.HideView, 'SettingView');
  await event.stage.seconds(0.3);
  expect(event.rules.showView).toHaveBeenCalledExactlyOnceWith(true);
});

it('calls `arrived` instead of opening the pass', async () => {
  const arrived = vi.fn();
  await cell({ showArrival: arrived });
  event.rules.earn(12, FROM);
  expect([event.rules.reachedLevels, arrived.mock.calls.length]).toEqual([1, 0]);
  // With `showArrival` the level rises as soon as the icons land, after about 1.8 s. The bar is
  // not counted up and no new level is left pending.
  await event.stage.seconds(3.2);
  expect([event.rules.reachedLevels, arrived.mock.calls.length]).toEqual([2, 1]);
  expect(event.rules.showView).not.toHaveBeenCalled();
});
