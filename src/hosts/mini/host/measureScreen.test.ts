/*
 * Checks that the top inset is the larger of the safe area's top and the menu button's lower edge,
 * as in max(44, 80) = 80, while the bottom inset stays 812 - 778 = 34.
 */
import { expect, test } from 'vitest';
import { measureScreen } from './measureScreen';

const info = {
  windowWidth: 375,
  windowHeight: 812,
  safeArea: { left: 0, top: 44, right: 375, bottom: 778 },
};

test.each([
  ['no menu button', {}, 44],
  ['a menu button', { getMenuButtonBoundingClientRect: () => ({ bottom: 80 }) }, 80],
  ['a menu button on Douyin', { getMenuButtonLayout: () => ({ bottom: 76 }) }, 76],
])('with %s, the safe area begins below everything that covers the top of the screen', (_what, calls, top) => {
  const { insets } = measureScreen({ getSystemInfoSync: () => info, ...calls });
  expect(insets).toEqual({ top, left: 0, right: 0, bottom: 34 });
});
