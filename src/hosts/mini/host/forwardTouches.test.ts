/*
 * Runs `forwardTouches` through the real adapters of several runtimes, on top of a fake runtime.
 * The adapters register their listeners in a map, `send` calls them as a phone would, and the
 * engine passes the touches to a board whose delegate records each step of a drag. The test then
 * compares the recorded steps.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { connectHost } from '#framework/host/ports';
import { HeadlessHost } from '#hosts/headless/HeadlessHost';
import { forwardTouches } from './forwardTouches';
import type { Machine } from './Machine';
import { openMachine as openVivo } from './machines/vivo';
import { openMachine as openWeb } from './machines/web';
import { openMachine as openWeChat } from './machines/wechat';

type Listener = (event: object) => void;

/**
 * The vivo adapter divides the screen by the ratio, 800 / 2 = 400, which equals the window given
 * here. The largest x sent is 200, below the limit of 400 * 1.1 = 440, so `TouchUnits` keeps
 * treating touches as logical pixels.
 */
const SIZE = { windowWidth: 400, windowHeight: 400, screenWidth: 800, screenHeight: 800, pixelRatio: 2 };

let listeners: Map<string, Listener>;
let dragged: string[];

/** Creates the functions of a runtime that the touches need. */
const createRuntime = () => ({
  getSystemInfoSync: () => SIZE,
  ...Object.fromEntries(
    ['onTouchStart', 'onTouchMove', 'onTouchEnd', 'onTouchCancel'].map((name) => [
      name,
      (listener: Listener) => listeners.set(name, listener),
    ]),
  ),
});

/** Sends an event of one finger at (x, 100). `others` are further fingers on the screen. */
function send(name: string, identifier: number, x: number, others: readonly number[] = []): void {
  const touch = { identifier, clientX: x, clientY: 100 };
  const touches = [...others.map((id) => ({ identifier: id, clientX: 0, clientY: 0 })), touch];
  // `touches` lists the fingers that are still on the screen. The sending finger is last in the
  // list, so an end event cuts it off.
  listeners.get(name)?.({ changedTouches: [touch], touches: name === 'onTouchEnd' ? touches.slice(0, -1) : touches });
}

beforeEach(() => {
  const host = new HeadlessHost();
  engine.boot(host);
  connectHost(host);
  const board = new Node('board');
  board.size = { width: 4000, height: 4000 };
  board.addComponent(TouchEventHandler).delegate = {
    onDragStart: () => dragged.push('start'),
    onDragEnd: () => dragged.push('end'),
    onDragCancel: () => dragged.push('cancel'),
  };
  engine.root.addChild(board);
  [listeners, dragged] = [new Map(), []];
  vi.stubGlobal('document', { getElementById: () => ({}) });
});

it.each([
  ['WeChat', openWeChat],
  ['Huawei and OPPO', openWeb],
  ['vivo', openVivo],
] as [string, (runtime: object) => Machine][])(
  '%s: cancels a drag whose end was not reported when the next touch starts, but not while its finger is on the screen',
  (_name, openMachine) => {
    forwardTouches(openMachine(createRuntime()));
    send('onTouchStart', 1, 100);
    send('onTouchMove', 1, 200);
    // Finger 1 is listed as still down, so this start must not cancel its drag. Finger 2 then
    // moves and lifts without adding a step of its own.
    send('onTouchStart', 2, 100, [1]);
    send('onTouchMove', 2, 200, [1]);
    send('onTouchEnd', 2, 200, [1]);
    expect(dragged).toEqual(['start']);
    // Now `touches` names finger 3 alone. Finger 1 is missing from it although its end was never
    // sent, so its drag is cancelled, and finger 3 can start and end a new one.
    send('onTouchStart', 3, 100);
    send('onTouchMove', 3, 200);
    send('onTouchEnd', 3, 200);
    expect(dragged).toEqual(['start', 'cancel', 'start', 'end']);
  },
);
