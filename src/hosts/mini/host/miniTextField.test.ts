/*
 * Checks what a text field reports when the keyboard closes. The mocks capture the listeners that
 * `open()` registers, and the test calls them in the runtime's order: first the typed text, then
 * the end. A final text that differs is reported as another change, while an end without `value`
 * adds none.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import type { Machine } from './Machine';
import { MiniTextField } from './MiniTextField';

afterEach(() => engine.reset());

it.each([
  ['the text that the runtime has filtered', { value: '** tea' }, ['bad tea', '** tea']],
  ['the typed text if the runtime does not filter it', {}, ['bad tea']],
])('returns %s when the keyboard closes', (_what, end, expected) => {
  engine.boot(new HeadlessHost(true));
  const [onKeyboardInput, onKeyboardComplete, onChange, onClose] = [vi.fn(), vi.fn(), vi.fn(), vi.fn()];
  const field = new MiniTextField({ onKeyboardInput, onKeyboardComplete } as unknown as Machine);
  field.open({ node: new Node('input'), text: '', maxLength: 0, onChange, onClose });
  onKeyboardInput.mock.lastCall?.[0]({ value: 'bad tea' });
  onKeyboardComplete.mock.lastCall?.[0](end);
  expect(onChange.mock.calls.flat()).toEqual(expected);
  expect(onClose).toHaveBeenCalledOnce();
});
