/*
 * Tests how sounds survive missing files, phone calls and a hidden game. The fake sound plays only
 * addresses in `stored`, notes them in `heard` and otherwise reports an error. Tests trigger the
 * runtime's events by calling the listeners that `machine` has captured.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Machine, RuntimeSound } from './Machine';
import { MiniSound } from './MiniSound';

const URL = 'https://game.example/click.mp3';
const stored = new Set<string>();
const heard: string[] = [];
/**
 * Each registration overwrites the previous one, so these hold the listener that was registered
 * last.
 */
let endInterruption: () => void;
let hide: () => void;
let show: () => void;

/** Creates a sound that reports an error if its file is missing. */
function createSound(): RuntimeSound {
  let fail = () => {};
  const sound = {
    src: '',
    play() {
      if (stored.has(sound.src)) heard.push(sound.src);
      else setTimeout(() => fail());
    },
    pause() {},
    onEnded() {},
    onError: (hear: () => void) => (fail = hear),
  };
  return sound as unknown as RuntimeSound;
}

const machine = {
  createInnerAudioContext: createSound,
  onAudioInterruptionEnd: (listener: () => void) => (endInterruption = listener),
  onHide: (listener: () => void) => (hide = listener),
  onShow: (listener: () => void) => (show = listener),
} as unknown as Machine;

beforeEach(() => {
  stored.clear();
  heard.length = 0;
});

// The first attempt fails because `stored` is empty. `reload` then makes the file available under
// `address`, and the sound is heard from there.
it.each([
  ['the same path', 'kept/click.mp3'],
  ['its URL, if it cannot be stored', URL],
])('plays a sound whose file has disappeared from %s', async (_where, address) => {
  const reload = vi.fn(async () => {
    stored.add(address);
    return address;
  });
  const file = { address: 'kept/click.mp3', reload };
  const sound = new MiniSound(machine);
  sound.play(file, { loop: false, volume: 1 });
  await vi.waitFor(() => expect(heard).toEqual([address]));
  // The second play uses the new address at once: it is heard again, but `reload` has still run
  // only once.
  sound.play(file, { loop: false, volume: 1 });
  expect([heard, reload.mock.calls.length]).toEqual([[address, address], 1]);
});

it('ends a sound that cannot be loaded again', async () => {
  const onEnd = vi.fn();
  // `reload` returns an address without adding it to `stored`, so the second attempt fails too and
  // the sound must end.
  const file = { address: 'kept/click.mp3', reload: async () => URL };
  const voice = new MiniSound(machine).play(file, { loop: false, volume: 1, onEnd });
  await vi.waitFor(() => expect(onEnd).toHaveBeenCalledOnce());
  expect([voice?.playing, heard]).toEqual([false, []]);
});

it('continues music after a phone call during which the runtime has reported an error', async () => {
  const music = new MiniSound(machine).play({ address: 'music.mp3', reload: undefined }, { loop: true, volume: 1 });
  // Lets the error of the first `play()` arrive before the call ends. Music without a `reload`
  // must stay ready to continue.
  await new Promise((resolve) => setTimeout(resolve));
  stored.add('music.mp3');
  endInterruption();
  expect([heard, music?.playing]).toEqual([['music.mp3'], true]);
});

it('continues music after a phone call, and ends the sounds that the call has interrupted', () => {
  const onEnd = vi.fn();
  const sounds = new MiniSound(machine);
  const play = (address: string, loop: boolean) => {
    stored.add(address);
    return sounds.play({ address, reload: undefined }, { loop, volume: 1, onEnd });
  };
  const [music, click] = [play('music.mp3', true), play('click.mp3', false)];
  // Music that was paused before the call must stay silent after it.
  play('paused.mp3', true)?.pause();
  // Forgets the first plays, so that `heard` shows only what the end of the call has started.
  heard.length = 0;
  endInterruption();
  expect([heard, music?.playing, click?.playing, onEnd.mock.calls.length]).toEqual([['music.mp3'], true, false, 1]);
});

// The test never waits, so the errors that the fake sounds report later cannot end a sound before
// the checks.
it('ends short sounds when the game is hidden, because the runtime does not report their end', () => {
  const [onEnd, release] = [vi.fn(), vi.fn()];
  const createInnerAudioContext = () => Object.assign(createSound(), { destroy: release });
  const sounds = new MiniSound({ ...machine, createInnerAudioContext });
  const play = (loop = false) => sounds.play({ address: URL, reload: undefined }, { loop, volume: 1, onEnd });
  const music = play(true);
  play();
  hide();
  expect([onEnd.mock.calls.length, release.mock.calls.length]).toEqual([1, 1]);
  // A sound started while the game is hidden must also have ended and been released once the game
  // is shown, which raises both counts to 2.
  play();
  show();
  expect([onEnd.mock.calls.length, release.mock.calls.length, music?.playing]).toEqual([2, 2, true]);
});
