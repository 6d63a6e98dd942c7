/*
 * Tests the screen's measurements with a clock that the tests move by hand. Besides the insets of
 * a settled screen, it covers a runtime that reports a wrong height and fails to find its menu
 * button for a while after a start or a return.
 */
import { expect, it, test, vi } from 'vitest';
import { ManualClock } from '#hosts/headless/HeadlessHost';
import type { Machine } from './Machine';
import { MiniScreen } from './MiniScreen';

type Calls = Pick<Machine, 'getMenuButtonBoundingClientRect' | 'getMenuButtonLayout'>;

const info = {
  windowWidth: 375,
  windowHeight: 812,
  safeArea: { left: 0, top: 44, right: 375, bottom: 778 },
};

test.each<[string, Calls, number]>([
  ['no menu button', {}, 44],
  ['a menu button', { getMenuButtonBoundingClientRect: () => ({ bottom: 80 }) }, 80],
  ['a menu button on Douyin', { getMenuButtonLayout: () => ({ bottom: 76 }) }, 76],
])('with %s, the safe area begins below everything that covers the top of the screen', (_what, calls, top) => {
  const { insets } = new MiniScreen({ getSystemInfoSync: () => info, ...calls }, new ManualClock(), () => {}).info;
  expect(insets).toEqual({ top, left: 0, right: 0, bottom: 34 });
});

it('corrects the size of the window and the menu button after the start and after a return', () => {
  const clock = new ManualClock();
  const onChange = vi.fn();
  const isSettled = () => clock.now() >= settledAt;
  // The right values appear only after 4800 ms, so a single early measurement would miss them.
  let settledAt = clock.now() + 4800;
  let show = () => {};
  const machine = {
    getSystemInfoSync: () => ({ windowWidth: 375, windowHeight: isSettled() ? 812 : 600 }),
    getMenuButtonBoundingClientRect() {
      // Until then the call throws, except at full seconds, when it returns a lower edge of 0.
      if (!isSettled() && clock.now() % 1000) throw new Error('getMenuButtonBoundingClientRect:fail');
      return { bottom: isSettled() ? 80 : 0 };
    },
    onShow: (listener: (event: unknown) => void) => (show = () => listener({})),
  };
  const screen = new MiniScreen(machine, clock, onChange);
  const read = () => [screen.info.window.height, screen.info.insets.top, onChange.mock.calls.length];
  expect(read()).toEqual([600, 0, 0]);
  clock.forward(6000);
  expect(read()).toEqual([812, 80, 1]);
  settledAt = clock.now() + 1000;
  show();
  // The return is measured at once: the height falls back to 600, but the button's last known edge
  // of 80 stays.
  expect(read()).toEqual([600, 80, 2]);
  clock.forward(6000);
  expect(read()).toEqual([812, 80, 3]);
});
