/*
 * Tests the web adapter with fake runtimes and a stubbed document, and compares it with vivo where
 * both must behave alike. For touches, the listeners added to the canvas and to the document are
 * collected in two maps, so that a test can choose which of them receive an event. The last test
 * puts `MiniSound` on top of the adapter to check the limit on sounds.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import type { Machine, RuntimeSound } from '../Machine';
import { MiniSound } from '../MiniSound';
import { openMachine as openVivo } from './vivo';
import { openMachine } from './web';

type Listener = (event: object) => void;

/**
 * Touches count as outside beyond 360 * 1.1 = 396 across or 640 * 1.1 = 704 down.
 */
const WINDOW = { windowWidth: 360, windowHeight: 640, pixelRatio: 3 };
/**
 * Never emptied between tests. A later listener for the same event type replaces the earlier one.
 */
const [onCanvas, onDocument] = [new Map<string, Listener>(), new Map<string, Listener>()];
let heard: unknown[];

/** Sends touch events at these positions through the given listeners, and records what `onTouchStart` reports. */
function touch(listeners: readonly Map<string, Listener>[], ...places: [number, number][]): void {
  openMachine({ getSystemInfoSync: () => WINDOW }).onTouchStart(({ changedTouches: [first] }) => {
    heard.push([first?.clientX, first?.clientY]);
  });
  for (const [clientX, clientY] of places) {
    // Has indexes and a `length` but no array methods, like the `TouchList` of a browser.
    const event = { changedTouches: { 0: { identifier: 1, clientX, clientY }, length: 1 } };
    // Every listener gets the same event object, as when an event bubbles from the canvas up to
    // the document.
    for (const each of listeners) each.get('touchstart')?.(event);
  }
}

beforeEach(() => {
  heard = [];
  const canvas = { addEventListener: (type: string, listener: Listener) => onCanvas.set(type, listener) };
  vi.stubGlobal('document', {
    getElementById: () => canvas,
    addEventListener: (type: string, listener: Listener) => onDocument.set(type, listener),
  });
});

it('reports a touch once if the canvas and the document both send its event', () => {
  touch([onCanvas, onDocument], [100, 200], [300, 600]);
  expect(heard).toEqual([
    [100, 200],
    [300, 600],
  ]);
});

it('reports touches that only the document sends, and converts real pixels after the first touch outside the window', () => {
  // 540 is beyond 396, so the touch is taken as real pixels: 540 / 3 = 180 and 960 / 3 = 320. The
  // second touch would fit inside the window, but is still divided: 90 / 3 = 30.
  touch([onDocument], [540, 960], [90, 90]);
  expect(heard).toEqual([
    [180, 320],
    [30, 30],
  ]);
});

it.each([
  ['vivo', openVivo],
  ['Huawei and OPPO', openMachine],
] as [string, (runtime: object) => Machine][])('%s: reports a new size of the window', (_name, openRuntime) => {
  const onWindowResize = vi.fn();
  const screen = { screenWidth: 1080, screenHeight: 1920 };
  const runtime = { getSystemInfoSync: () => ({ ...WINDOW, ...screen }), onWindowResize };
  const hear = () => {};
  openRuntime(runtime).onWindowResize?.(hear);
  // The listener itself must arrive at the runtime, not a wrapper around it.
  expect(onWindowResize).toHaveBeenCalledExactlyOnceWith(hear);
});

it('names a folder for files if the environment of the runtime has none', () => {
  const { env } = openMachine({ getSystemInfoSync: () => WINDOW, env: {} });
  expect(env?.USER_DATA_PATH).toBe('qgfile://usr');
});

it('reserves the last of five sounds for music, and releases sounds that have ended', () => {
  const ends: (() => void)[] = [];
  // Collects the end listeners in the order in which the sounds started, so that the test can end
  // chosen ones.
  const createInnerAudioContext = () =>
    ({ play() {}, onEnded: (end: () => void) => ends.push(end) }) as unknown as RuntimeSound;
  const sound = new MiniSound(openMachine({ getSystemInfoSync: () => WINDOW, createInnerAudioContext }));
  const play = (loop = false) => sound.play({ address: 'a.mp3' }, { loop, volume: 1 }) !== undefined;
  // A sound that does not repeat is refused once 5 - 1 = 4 are playing, so the fifth fails.
  expect(Array.from({ length: 5 }, () => play())).toEqual([true, true, true, true, false]);
  // Music may use the last slot: the first one starts with 4 playing, the second is refused with
  // 5.
  expect([play(true), play(true)]).toEqual([true, false]);
  // Two sounds must end here. With one, 4 would be left, which still blocks a sound that does not
  // repeat. With two, 3 are left.
  ends[0]?.();
  ends[1]?.();
  expect(play()).toBe(true);
});
