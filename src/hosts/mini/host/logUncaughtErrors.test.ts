/*
 * Checks that an uncaught error is logged once, whichever way the runtime reports it, and that a
 * runtime without any such way is tolerated.
 */
import { expect, test, vi } from 'vitest';
import { connectPorts } from '#framework/host/ports';
import { logUncaughtErrors } from './logUncaughtErrors';

const error = { message: 'no cake', stack: 'no cake\neat@game.js' };

test.each<[string, () => void]>([
  ['onError', () => logUncaughtErrors({ onError: (listener) => listener(error) })],
  [
    'onUnhandledRejection',
    () => logUncaughtErrors({ onUnhandledRejection: (listener) => listener({ reason: error }) }),
  ],
  [
    'the events of the web',
    () => {
      // Takes the place of the global object. `bind` keeps the listeners on this target, so the
      // event dispatched below reaches them.
      const page = new EventTarget();
      vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
      logUncaughtErrors({});
      page.dispatchEvent(Object.assign(new Event('error'), { error }));
    },
  ],
])('logs an error once if the runtime reports it with %s', (_way, fail) => {
  const lines: string[] = [];
  // Must come before `fail`, because the fake runtimes report the error as soon as a listener is
  // added.
  connectPorts({ log: (...words) => lines.push(words.join(' ')) });
  fail();
  expect(lines).toEqual([expect.stringMatching(/Uncaught error: no cake\neat@game\.js$/)]);
});

test('does nothing if the runtime reports no errors', () => {
  // Makes the `typeof` check for web events fail as well, so no branch is left to run.
  vi.stubGlobal('addEventListener', undefined);
  expect(() => logUncaughtErrors({})).not.toThrow();
});
