/*
 * Tests WebSound with the browser's real audio and real clicks, because sound may start only after
 * a touch. Starting and suspending the audio take effect later, so the tests poll `unlocked`
 * before they rely on it. The second test fakes a clock that stands still, and checks that further
 * touches suspend and restart the sound.
 */
import { expect, it, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { eventually } from '#server/testing/eventually';
import { WebSound } from './WebSound';

/** Returns a WAV file of this length. */
function wave(seconds: number): ArrayBuffer {
  const rate = 8000;
  // With one channel of 8 bits, each sample is one byte: 0.2 seconds give 1600 bytes after the
  // header of 44.
  const bytes = seconds * rate;
  const view = new DataView(new ArrayBuffer(44 + bytes));
  const write = (at: number, text: string) => new Uint8Array(view.buffer).set(new TextEncoder().encode(text), at);
  write(0, 'RIFF');
  view.setUint32(4, 36 + bytes, true);
  write(8, 'WAVEfmt ');
  view.setUint32(16, 16, true);
  view.setUint16(20, 1, true);
  view.setUint16(22, 1, true);
  view.setUint32(24, rate, true);
  view.setUint32(28, rate, true);
  view.setUint16(32, 1, true);
  view.setUint16(34, 8, true);
  write(36, 'data');
  view.setUint32(40, bytes, true);
  return view.buffer;
}

it('plays sounds after the first touch: once, in loops, paused and resumed', async () => {
  const sound = new WebSound();
  // Decoding needs no touch, because WebSound decodes with an offline context.
  const clip = await sound.decode(wave(0.2), 0.2);
  expect(clip.duration).toBeCloseTo(0.2, 2);
  await userEvent.click(document.body);
  await eventually(() => expect(sound.unlocked).toBe(true));
  const ended = vi.fn();
  // At rate 1.5, the clip of 0.2 seconds ends after about 0.13 seconds.
  const once = sound.play(clip, { loop: false, volume: 0.5, rate: 1.5, onEnd: ended });
  const loop = sound.play(clip, { loop: true, volume: 1 });
  expect([once?.playing, loop?.playing]).toEqual([true, true]);
  loop?.pause();
  expect(loop?.playing).toBe(false);
  loop?.resume();
  await eventually(() => expect(ended).toHaveBeenCalledOnce());
  expect([once?.playing, loop?.playing]).toEqual([false, true]);
  sound.show(false);
  await eventually(() => expect(sound.unlocked).toBe(false));
  expect(sound.play(clip, { loop: false, volume: 1 })).toBeUndefined();
  // Resumes without another click, because `show` itself wakes the sound.
  sound.show(true);
  await eventually(() => expect(sound.unlocked).toBe(true));
  loop?.stop();
});

it('starts again with a touch if its clock stands still, as on iPhones after a call', async () => {
  const sound = new WebSound();
  const clip = await sound.decode(wave(0.2), 0.2);
  await userEvent.click(document.body);
  await eventually(() => expect(sound.unlocked).toBe(true));
  // Kept before the spy replaces it, so that the mock can still suspend the context.
  const { suspend } = AudioContext.prototype;
  const currentTime = vi.spyOn(BaseAudioContext.prototype, 'currentTime', 'get');
  const suspended = vi.spyOn(AudioContext.prototype, 'suspend').mockImplementation(function (this: AudioContext) {
    // The clock runs again from the moment of the suspension, as it would after a real recovery.
    currentTime.mockRestore();
    return suspend.call(this);
  });
  const touchForTwoSeconds = async () => {
    // WebSound looks at its clock only on a gesture. Eight clicks, 250 ms apart, span 2 seconds,
    // more than the standstill of 1000 ms that it tolerates.
    for (let count = 0; count < 8; count++) {
      await userEvent.click(document.body);
      await new Promise((resolve) => setTimeout(resolve, 250));
    }
  };
  await touchForTwoSeconds();
  expect(suspended).not.toHaveBeenCalled();

  // The first click still notices a change to 5, and the standstill counts from there.
  currentTime.mockReturnValue(5);
  await touchForTwoSeconds();
  expect(suspended).toHaveBeenCalled();
  suspended.mockRestore();
  await eventually(() => expect(sound.unlocked).toBe(true));
  const ended = vi.fn();
  sound.play(clip, { loop: false, volume: 1, onEnd: ended });
  await eventually(() => expect(ended).toHaveBeenCalledOnce());
});
