/*
 * Checks how uncaught errors become log lines, and when the browser still gets to report them
 * itself.
 */
import { beforeEach, expect, test } from 'vitest';
import { connectPorts, resetPorts } from '#framework/host/ports';
import { logUncaught, logUncaughtEvents } from './logUncaught';

let lines: string[];
const error = new Error('no cake');

beforeEach(() => {
  lines = [];
  resetPorts();
  // Joining turns undefined into an empty text, so the line for "nothing" ends right after the
  // colon and space.
  connectPorts({ log: (...words) => lines.push(words.join(' ')) });
});

test.each([
  ['an error', error, /^error \[ERROR]\[.+] Uncaught error: Error: no cake\n +at /],
  ['an error whose stack lacks the message', { message: 'no cake', stack: 'eat@game.js' }, /: no cake\neat@game\.js$/],
  ['a text', 'no cake', /: no cake$/],
  ['nothing', undefined, /Uncaught error: $/],
])('logs %s once, with its stack', (_what, reported, line) => {
  expect(logUncaught(reported)).toBe(true);
  expect(lines).toEqual([expect.stringMatching(line)]);
});

test.each([
  ['error', { error }],
  ['unhandledrejection', { reason: error }],
])('leaves an "%s" event to the browser only if the log fails', (type, details) => {
  // A separate target for each case keeps its listeners away from the other case.
  const page = new EventTarget();
  logUncaughtEvents(page as typeof globalThis);
  const send = () => page.dispatchEvent(Object.assign(new Event(type, { cancelable: true }), details));
  // dispatchEvent returns false once a listener has called preventDefault, so false means that the
  // error was logged.
  expect(send()).toBe(false);
  expect(lines).toHaveLength(1);
  let calls = 0;
  connectPorts({
    log() {
      calls++;
      // The browser may report the failure of the log while the log is still running.
      send();
      throw new Error('The log is full.');
    },
  });
  expect(send()).toBe(true);
  // The nested event arrives while the first is being logged and is ignored; otherwise the two
  // would call each other endlessly.
  expect(calls).toBe(1);
});
