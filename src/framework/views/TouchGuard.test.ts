/*
 * Plays taps on a headless stage and checks which of them get through when windows open, close or
 * animate. A price button in the lowest layer opens the till window, whose pay button lies in the
 * middle of the screen. Both buttons write to `heard`, so each test compares that list, and often
 * the visibility of the window, with what the player meant. The pauses between taps are chosen
 * around the half second of a double tap and the 0.8 s of a series.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Component } from '#engine/Component';
import { Button, CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { node, part } from '#engine/prefab/builder';
import { type Touch, TouchEvent, type TouchObserver } from '#engine/Touches';
import { Stage } from '#hosts/headless/Stage';
import { registerClass } from '../classes/registry';
import { ViewAnimation, ViewLayer } from '../constants/FrameworkDefine';
import { delayPromise } from '../utils/GameUtils';
import { BaseView } from './BaseView';
import { BaseViewController } from './BaseViewController';
import { isTapMeant } from './MaskManager';
import { NodeHolder } from './NodeHolder';
import { playSkippable } from './playSkippable';
import { ViewManager } from './ViewManager';
import { ViewOptions } from './ViewOptions';
import './ViewAnimators';

/**
 * The pay button is 300 wide, so MIDDLE lies on it. BESIDE is 275 to the left, outside the button,
 * and hits the price button when no window is open.
 */
const [MIDDLE, BESIDE] = [
  { x: 375, y: 667 },
  { x: 100, y: 200 },
];
let stage: Stage;
let till: TillViewController;
let heard: string[];

@registerClass('TillView')
class TillView extends BaseView {
  override viewPrefabDirectory = () => 'test';
  override onInit = () => this.addClickEventListenerByName('pay', () => heard.push('pay'));
}
@registerClass('TillViewController')
class TillViewController extends BaseViewController<TillView> {}

class Pane extends Component implements TouchObserver {
  readonly isTransparentForTouches = true;
}

/** Adds a button to the lowest layer, behind all windows. */
function addButton(name: string, at: { x: number; y: number }, touched: () => void): void {
  const button = new Node(name);
  button.size = { width: 100, height: 100 };
  button.addComponent(Button);
  button.on(CLICK, touched);
  stage.entry.viewContainerForLayer(ViewLayer.Root).addChild(button);
  // Set after addChild(), because a world position depends on the parent.
  button.worldPosition = at;
}

beforeEach(async () => {
  stage = new Stage();
  heard = [];
  till = stage.controller(TillViewController);
  const pay = node('pay', { size: [300, 300] }, [part(Button)]);
  stage.prefab('test/till_view', node('till_view', {}, [part(ViewOptions), part(NodeHolder, { nodes: [pay] })], [pay]));
  // push() returns the new length, which is at least 1, so showView() runs after each press.
  addButton('price', BESIDE, () => heard.push('price') && till.showView());
  await stage.seconds(1);
});

test('ignores taps in a window that has just opened automatically', async () => {
  till.showView();
  await stage.seconds(0.3);
  stage.tap(MIDDLE);
  stage.tap(BESIDE);
  await stage.seconds(0.3);
  expect([heard, till.isViewVisible]).toEqual([[], true]);
  stage.tap(MIDDLE);
  expect(heard).toEqual(['pay']);
});

test('accepts taps at once in a window that the player has opened, except the second half of a double tap', async () => {
  stage.tap(BESIDE);
  await stage.seconds(0.3);
  // Same place, 0.3 s later, but a window now lies there, so this is a second half. The tap on
  // MIDDLE that follows is about 542 away from it, far more than the 50 of a double tap, and the
  // player requested the window, so it counts at once.
  stage.tap(BESIDE);
  await stage.frames();
  expect([heard, till.isViewVisible]).toEqual([['price'], true]);
  stage.tap(MIDDLE);
  expect(heard).toEqual(['price', 'pay']);
});

test('ignores taps while the screen still shows an older frame', () => {
  const renderer = { isLate: true, draw: () => {} };
  Object.assign(engine.host, { renderer });
  stage.tap(BESIDE);
  // An ignored touch is not remembered as a first half, so the next tap in the same place counts
  // immediately.
  renderer.isLate = false;
  expect(heard).toEqual([]);
  stage.tap(BESIDE);
  expect(heard).toEqual(['price']);
});

test('closes a window by a double tap beside it, without pressing anything below', async () => {
  stage.tap(BESIDE);
  await stage.seconds(1);
  // The first tap closes the window. The second comes 0.2 s later and would reach the price
  // button, but is ignored. The last tap below comes 0.7 s after the first, which is too late for
  // a double tap.
  for (const pause of [0.2, 0.5]) {
    stage.tap(BESIDE);
    await stage.seconds(pause);
  }
  expect([heard, till.isViewVisible]).toEqual([['price'], false]);
  stage.tap(BESIDE);
  expect(heard).toEqual(['price', 'price']);
});

test('accepts a tap that corrects a near miss', async () => {
  // The button ends 50 from its centre, so the first tap misses it by 5, 20 or 45 and the second
  // hits it 5 inside the edge. The taps are 10, 25 and 50 apart. The first two pairs are close
  // enough for a double tap, but no window has changed at the place of the first tap.
  for (const miss of [5, 20, 45]) {
    stage.tap({ x: BESIDE.x, y: BESIDE.y + 50 + miss });
    await stage.seconds(0.2);
    stage.tap({ x: BESIDE.x, y: BESIDE.y + 45 });
    till.hideView();
    await stage.seconds(2);
  }
  expect(heard).toEqual(['price', 'price', 'price']);
});

test('accepts taps while a hint appears and disappears above them', async () => {
  addButton('producer', MIDDLE, () => heard.push('made'));
  const hint = new Node('hint');
  hint.size = { width: 750, height: 1334 };
  hint.addComponent(Pane);
  for (const type of Object.values(TouchEvent))
    hint.on(type, (touch: Touch) => Object.assign(touch, { isLetThrough: true }));
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Guide);
  layer.addChild(hint);
  // The taps come 0.2 s apart in one place, so a hint that counted as a window would make the
  // guard drop a tap whenever it appears or disappears.
  for (const active of [true, false, true, true]) {
    hint.active = active;
    stage.tap(MIDDLE);
    await stage.seconds(0.2);
  }
  expect(heard).toEqual(['made', 'made', 'made', 'made']);
});

test.each([
  ['a tap on an allowed button', MIDDLE, ['pay']],
  ['a swipe over it', BESIDE, []],
])('ends a skippable animation by %s', async (_what, end, pressed) => {
  till.showView();
  await stage.seconds(1);
  const showEnd = vi.fn();
  const shown = playSkippable(till.getView() ?? expect.fail(), [() => delayPromise(3)], showEnd, () => true);
  // The touch starts on the button in both cases. Where it ends decides whether the button is
  // pressed, but the animation is skipped either way, which `showEnd` reports with true.
  engine.touches.start({ id: 1, location: MIDDLE, screen: MIDDLE });
  engine.touches.end({ id: 1, location: end, screen: end });
  await stage.seconds(1);
  await shown;
  expect([showEnd.mock.calls, heard]).toEqual([[[true]], pressed]);
});

test('ignores the second half of a double tap that has ended an animation', async () => {
  till.showView();
  await stage.seconds(1);
  const showEnd = vi.fn();
  const shown = playSkippable(till.getView() ?? expect.fail(), [() => delayPromise(3)], showEnd);
  // The taps come at 0, 0.2 and 0.6 s. The first ends the animation, the second is ignored, and
  // the third presses the button.
  const pauses = [0.2, 0.4, 0];
  for (const pause of pauses) {
    stage.tap(MIDDLE);
    await stage.seconds(pause);
  }
  await shown;
  expect([showEnd.mock.calls, heard]).toEqual([[[true]], ['pay']]);
});

test('ignores the second half of a double tap that has opened a page', async () => {
  stage.tap(MIDDLE);
  await stage.seconds(0.1);
  // The window is requested 0.1 s after the touch and not in the same frame, so it does not count
  // as requested by the player.
  till.showView();
  await stage.seconds(0.2);
  const showEnd = vi.fn();
  const shown = playSkippable(till.getView() ?? expect.fail(), [() => delayPromise(1)], showEnd, () => true);
  stage.tap(MIDDLE);
  await stage.seconds(2);
  await shown;
  // The tap has skipped nothing, so the animation runs to its end and `showEnd` gets false.
  expect([showEnd.mock.calls, heard]).toEqual([[[false]], []]);
});

test('counts the player as touching until no further tap can be expected', async () => {
  const areBusy = () => stage.entry.getManager(ViewManager)?.touchGuard.isPlayerTouching;
  const seen: unknown[] = [];
  // The first tap stands alone, so 0.6 s is past its 0.5 s. The second follows within 0.8 s and
  // starts a series, so 0.6 s after it the player still counts as touching. A full second after
  // the third is too long even for a series.
  for (const pause of [0.6, 0.6, 1]) {
    stage.tap(MIDDLE);
    seen.push(areBusy());
    await stage.seconds(pause);
    seen.push(areBusy());
  }
  expect(seen).toEqual([true, false, true, true, true, false]);
});

test('ignores a tap on something that a window has covered until now', async () => {
  stage.prefab('test/till_view', node('till_view', {}, [part(ViewOptions, { viewAnimation: ViewAnimation.Scale })]));
  till.showView();
  await stage.seconds(1);
  till.hideView();
  const seen: unknown[] = [];
  // Closing takes 0.15 + 0.2 = 0.35 s, and taps count again half a second later, at about 0.85 s.
  // So the window is still there at 0.25 s, taps are still ignored at 0.5 and 0.75 s, and they
  // count at 1 s.
  for (let look = 0; look < 4; look++) {
    await stage.seconds(0.25);
    seen.push([till.getView()?.isActive(), isTapMeant()]);
  }
  expect(seen).toEqual([
    [true, false],
    [false, false],
    [false, false],
    [false, true],
  ]);
});
