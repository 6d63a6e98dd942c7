/*
 * Sends context events to a canvas and moves a fake clock forward to see when `watchGraphics`
 * reports a loss or a return. The second test loses a real WebGL context first.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { watchGraphics } from './watchGraphics';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('reports a lost picture after five seconds on a visible page', () => {
  const canvas = document.createElement('canvas');
  const answers = { onLost: vi.fn(), onRestored: vi.fn() };
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('visible');
  // Returns the total calls of `onLost` and `onRestored` so far, not just those caused by this
  // event.
  const happens = (event: string, seconds: number) => {
    canvas.dispatchEvent(new Event(event));
    vi.advanceTimersByTime(seconds * 1000);
    return [answers.onLost.mock.calls.length, answers.onRestored.mock.calls.length];
  };
  watchGraphics(canvas, answers);
  expect(happens('webglcontextlost', 4)).toEqual([0, 0]);
  // The return stops the checks after four of the five, so `onLost` stays at 0 for the next
  // minute.
  expect(happens('webglcontextrestored', 60)).toEqual([0, 1]);
  visibility.mockReturnValue('hidden');
  expect(happens('webglcontextlost', 60)).toEqual([0, 1]);
  visibility.mockReturnValue('visible');
  // Checks went on while the page was hidden, but did not count. Five visible ones now suffice,
  // and the rest of the minute must not cause a second call.
  vi.advanceTimersByTime(60_000);
  expect(answers.onLost).toHaveBeenCalledTimes(1);
});

test('reports a picture that was lost before the function was called', async () => {
  const canvas = document.createElement('canvas');
  const gone = new Promise((done) => canvas.addEventListener('webglcontextlost', done));
  canvas.getContext('webgl2')?.getExtension('WEBGL_lose_context')?.loseContext();
  // Once this event has passed, `watchGraphics` can learn of the loss only by asking the context
  // itself.
  await gone;
  const onLost = vi.fn();
  watchGraphics(canvas, { onLost, onRestored: () => {} });
  vi.advanceTimersByTime(60_000);
  expect(onLost).toHaveBeenCalledTimes(1);
});
