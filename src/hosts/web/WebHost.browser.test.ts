/*
 * Opens a WebHost in a frame of 375 by 667 pixels before each test, boots the engine with it and
 * starts a frame loop. The tests then act from outside, through DOM events, frame callbacks and
 * the console object, and check what nodes, stores and page elements show afterwards. Since the
 * engine is a shared object, each test ends by stopping the loop and resetting the engine.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { Label } from '#engine/components/Label';
import { StencilMask } from '#engine/components/StencilMask';
import { Watched } from '#engine/components/Watched';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { type Touch, TouchEvent } from '#engine/Touches';
import { tween } from '#engine/Tween';
import { eventually } from '#server/testing/eventually';
import { StoredTexts } from '../StoredTexts';
import { FrameLoop } from './FrameLoop';
import { GameHandle } from './gameHandle';
import { PageStorage } from './PageStorage';
import { WebHost } from './WebHost';

let host: WebHost;
let frame: HTMLElement;
let loop: FrameLoop;

beforeEach(async () => {
  frame = document.createElement('div');
  // The offset of 20 and 10 pixels reveals code that confuses positions in the window with
  // positions in the frame.
  frame.style.cssText = 'position:fixed;left:20px;top:10px;width:375px;height:667px';
  document.body.append(frame);
  host = await WebHost.open({ frame, background: 0, fonts: 'fonts', bundles: 'assets/', storePrefix: 'game.' });
  engine.boot(host);
  loop = new FrameLoop();
  loop.start();
});

afterEach(() => {
  // The loop stops first, so that no frame runs on a reset engine or a destroyed renderer.
  loop.stop();
  engine.reset();
  host.renderer.destroy();
  frame.remove();
});

/**
 * Takes the centre of the node in design units, with y counted from the bottom of the frame.
 */
function add(name: string, x: number, y: number): Node {
  const node = new Node(name);
  node.position = { x, y };
  node.size = { width: 100, height: 100 };
  engine.root.addChild(node);
  return node;
}

/**
 * Takes pixels from the top left corner of the frame and adds the frame's offset, because pointer
 * events carry window positions. The event is handled before the call returns.
 */
const point = (type: string, pointerId: number, x: number, y: number) =>
  host.canvas.dispatchEvent(
    new PointerEvent(type, { pointerId, clientX: x + 20, clientY: y + 10, pointerType: 'touch', bubbles: true }),
  );

it('sends two touches to their nodes in design units, and cancels them when the page is hidden', () => {
  const heard: string[] = [];
  for (const [name, x] of [
    ['left', 100],
    ['right', 600],
  ] as const) {
    const node = add(name, x, 100);
    for (const type of Object.values(TouchEvent)) {
      node.on(type, (touch: Touch) => heard.push(`${name} ${type} ${Math.round(touch.location.x)}`));
    }
  }
  // The frame is 750 design units and 375 pixels wide. In pixels, y starts at the top of the frame. In design units, y
  // starts at the bottom.
  point('pointerdown', 1, 50, 617);
  // 300 pixels are 600 design units, the centre of the right node. Its y is 667 - 617 = 50 pixels
  // from the bottom, or 100 units.
  point('pointerdown', 2, 300, 617);
  point('pointermove', 2, 310, 617);
  point('pointerup', 1, 50, 617);
  // Pointer 1 has already ended, so only pointer 2 is cancelled, at its last position of 310 * 2 =
  // 620. The move after this is ignored.
  window.dispatchEvent(new Event('blur'));
  point('pointermove', 2, 300, 617);
  expect(heard).toEqual([
    'left touch-start 100',
    'right touch-start 600',
    'right touch-move 620',
    'left touch-end 100',
    'right touch-cancel 620',
  ]);
});

it('halves the frame rate some time after the last touch, except during a film', () => {
  // The running loop has already asked the real browser for its next frame. It must start again
  // after the mock is in place.
  loop.stop();
  let now = 0;
  let draw: FrameRequestCallback = () => undefined;
  // Keeps the callback instead of scheduling it, so that the test decides when a frame comes and
  // which time it gets.
  const screen = vi.spyOn(window, 'requestAnimationFrame').mockImplementation((next) => {
    draw = next;
    return 1;
  });
  loop.start();
  const framesOfSecond = () => {
    // Hides the outer `frame` element: this is the engine's count of frames, which grows more
    // slowly than the 60 callbacks when the loop skips some.
    const { frame } = engine;
    for (let i = 0; i < 60; i++) {
      now += 1000 / 60;
      draw(now);
    }
    return engine.frame - frame;
  };
  expect(framesOfSecond()).toBe(60);
  engine.time += 6;
  expect(framesOfSecond()).toBe(30);
  add('film', 0, 0).addComponent(Watched);
  expect(framesOfSecond()).toBe(60);
  screen.mockRestore();
});

it('adapts the scene when the size of the page changes', async () => {
  const resized = vi.fn();
  host.events.on('resize', resized);
  frame.style.width = '500px';
  frame.style.height = '500px';
  await eventually(() => expect(resized).toHaveBeenCalled());
  // The width stays at 750 design units, so 500 pixels give a scale of 2/3, and the height becomes
  // 500 / (2/3) = 750.
  expect(engine.root.size).toEqual({ width: 750, height: 750 });
  await eventually(() => expect([host.canvas.width, host.canvas.height]).toEqual([500, 500]));
});

describe('the store', () => {
  it('uses only its own keys, and keeps texts in memory if the browser does not store them', () => {
    const complain = vi.fn();
    const store = new StoredTexts(new PageStorage('mine.'), complain);
    localStorage.setItem('other', '1');
    store.set('a', 'A');
    // A second store with the same prefix has no memory of the first, so it can only find the text
    // in `localStorage`.
    expect(new StoredTexts(new PageStorage('mine.'), complain).get('a')).toBe('A');
    const refuse = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    store.set('a', 'B');
    refuse.mockRestore();
    // Only the memory can hold B, because `setItem` threw while it was being set.
    expect(store.get('a')).toBe('B');
    expect(complain).toHaveBeenCalledOnce();
    store.clear();
    expect([store.get('a'), localStorage.getItem('other')]).toEqual([undefined, '1']);
    localStorage.removeItem('other');
  });

  it('works without copies if IndexedDB never answers', async () => {
    // This promise never settles, so `WebHost.open` would hang here if it waited for the copies
    // without a limit.
    vi.stubGlobal('pageStart', { textCopies: new Promise(() => {}), earlyRequests: new Map() });
    const options = { frame, background: 0, fonts: 'fonts', bundles: 'assets/', storePrefix: 'game.' };
    const { store, renderer } = await WebHost.open(options);
    vi.unstubAllGlobals();
    renderer.destroy();
    store.set('a', 'A');
    expect([store.get('a'), store.hasStored('a')]).toEqual(['A', true]);
  });
});

describe('the console object "game"', () => {
  it('finds, taps and drags nodes, and waits until the game is idle', async () => {
    const game = new GameHandle(host);
    const button = add('button', 375, 667);
    const target = add('target', 375, 967);
    button.addComponent(Label).text = '领取';
    button.size = { width: 100, height: 100 };
    const taps: string[] = [];
    button.on(TouchEvent.End, () => {
      taps.push('tap');
      tween(button).to(0.2, { x: 400 }).start();
    });
    // The target lies 300 units above the button and does not overlap it. A drag released there
    // reaches the button as a cancel, whose location tells where it was dropped.
    button.on(TouchEvent.Cancel, (touch: Touch) =>
      taps.push(target.containsWorldPoint(touch.location) ? 'dropped' : 'lost'),
    );
    const [found] = game.find('button');
    expect(found).toMatchObject({ path: 'button', text: '领取', visible: true });
    expect(found?.width).toBeCloseTo(button.width / 2);
    // `find` reports window pixels: the button's centre at 375 units is 187.5 pixels into the
    // frame, plus the offset of 20.
    expect((found?.x ?? 0) + (found?.width ?? 0) / 2).toBeCloseTo(20 + 375 / 2);
    await game.tap('button');
    await game.idle();
    // The tween needs 0.2 seconds to get here, so `idle` must have waited for its end.
    expect(button.x).toBe(400);
    await game.drag('button', 'target');
    expect(taps).toEqual(['tap', 'dropped']);
    await expect(game.tap('nowhere')).rejects.toThrow('nowhere');
  });

  it("moves the time of the game and of the host's clock", async () => {
    const game = new GameHandle(host);
    const rung: string[] = [];
    engine.scheduler.once(30, () => rung.push('game'), engine.root);
    host.clock.after(50_000, () => rung.push('clock'));
    const before = host.clock.now();
    // `forward` takes seconds, while the host's clock counts milliseconds. Both timers, at 30 and
    // 50 seconds, fall within these 60.
    await game.clock.forward(60);
    expect(host.clock.now() - before).toBeGreaterThanOrEqual(60_000);
    await eventually(() => expect(rung).toEqual(['game', 'clock']));
  });
});

it('shows a text field above its node, and closes it when the node is destroyed', () => {
  const node = add('name', 375, 667);
  node.addComponent(StencilMask);
  const texts: string[] = [];
  const closed = vi.fn();
  host.textField.open({ node, text: '小满', maxLength: 4, onChange: (text) => texts.push(text), onClose: closed });
  const input = frame.querySelector('input');
  expect(input?.getBoundingClientRect()).toMatchObject({ width: 50, height: 50 });
  if (input) input.value = '兔小满';
  // Setting `value` from a script fires no event, so the test sends it.
  input?.dispatchEvent(new Event('input'));
  expect(texts).toEqual(['兔小满']);
  node.destroy();
  // Runs one step without advancing time, in which the field can notice that its node is gone.
  engine.step(0);
  expect(closed).toHaveBeenCalledOnce();
  expect(frame.querySelector('input')).toBeNull();
});
