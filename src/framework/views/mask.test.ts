/*
 * Tests the masks that `MaskManager` puts behind windows: their screenshot, their place among
 * siblings, their reuse and their effect on touches. Each test builds its own `Stage` and then
 * inspects the node tree, sends touches through `engine.touches` or calls `closeFront`. Hiding a
 * mask takes time to finish, so tests that reuse one let half a second pass first.
 */
import { expect, test } from 'vitest';
import { Button, CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { ViewLayer } from '../constants/FrameworkDefine';
import { closeFront } from './closeFront';
import { MaskManager } from './MaskManager';

test('shows a screenshot on a new mask and on a reused one', async () => {
  const stage = new Stage();
  const { screen } = stage.entry;
  // Replaces only `capture` on a copy of the screen, so that a screenshot yields a frame here.
  if (screen) stage.entry.screen = { ...screen, capture: () => blankFrame('the screen') };
  const masks = stage.entry.getManager(MaskManager);
  const showsPicture = () => engine.root.find('snapshot')?.activeInHierarchy ?? false;
  // The first pass creates the mask. The second gets the one that was hidden at the end of the
  // first, and must show the picture again.
  for (let time = 0; time < 2; time++) {
    const mask = masks?.showMaskInLayer({ showSnapshot: true });
    await stage.seconds(0.5);
    expect(showsPicture()).toBe(true);
    masks?.hideMask(mask);
    await stage.seconds(0.5);
  }
});

test('puts a returning page below the open windows', () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
  const [below, window, screen] = ['below', 'window', 'screen'].map((name) => new Node(name)) as [Node, Node, Node];
  layer.addChild(below);
  masks?.showMaskInLayer({});
  for (const node of [window, screen]) layer.addChild(node);
  masks?.moveBelowWindows(screen);
  // The order was below, mask, window, screen. The screen moves to index 1, directly under the
  // mask, which pushes the mask to 2 and the window to 3.
  expect([screen.siblingIndex, window.siblingIndex]).toEqual([1, 3]);
});

test('activates a reused mask that was inactive', async () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
  const first = masks?.showMaskInLayer({});
  // Simulates a page with a screenshot, which hides everything below it.
  for (const each of layer.children) each.active = false;
  masks?.hideMask(first);
  await stage.seconds(0.5);
  // The hidden mask has left the layer, so the child found after the next call was added by that
  // call.
  expect(layer.children).toHaveLength(0);
  masks?.showMaskInLayer({});
  expect(layer.children.map((each) => each.activeInHierarchy)).toEqual([true]);
});

test('cancels the press of a button when a mask appears', () => {
  const stage = new Stage();
  const button = new Node('button');
  button.size = { width: 100, height: 100 };
  button.addComponent(Button);
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(button);
  let clicks = 0;
  button.on(CLICK, () => clicks++);
  const press = (meanwhile: () => void) => {
    // The same finger ends where it started, which counts as a click unless something cancels the
    // press in between.
    const finger = { id: 1, location: button.worldPosition, screen: button.worldPosition };
    engine.touches.start(finger);
    meanwhile();
    engine.touches.end(finger);
    return clicks;
  };
  // `clicks` adds up over both presses. Without a visible mask the first press counts, giving 1.
  // The real mask cancels the second, so it stays 1.
  expect(press(() => stage.entry.getManager(MaskManager)?.showMaskInLayer({ showMask: false }))).toBe(1);
  expect(press(() => stage.entry.getManager(MaskManager)?.showMaskInLayer({}))).toBe(1);
});

test('lets touches through as soon as it is hidden, but not the second half of a double tap that has hidden it', async () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  // Nothing else is on this stage, so any node found at this point belongs to the mask.
  const isCovered = () => engine.touches.nodesAt({ x: 300, y: 300 }).length > 0;
  masks?.hideMask(masks.showMaskInLayer({}));
  expect(isCovered()).toBe(false);
  masks?.showMaskInLayer({ hideWhenClickMask: true });
  await stage.seconds(0.3);
  engine.touches.topNodeAt({ x: 300, y: 300 })?.emit(CLICK);
  // Hidden by a tap, the mask still catches touches at first, unlike after `hideMask` above. It
  // lets them through 0.2 seconds later.
  expect(isCovered()).toBe(true);
  await stage.seconds(0.2);
  expect(isCovered()).toBe(false);
});

test.each([
  ['with its close button', 'close_btn', false, ['cross']],
  ['like a tap beside it', 'picture', true, ['beside']],
  ['not if it needs an answer', 'picture', false, []],
])('closes the front window with the Escape key: %s', async (_how, name, hideWhenClickMask, expected) => {
  const stage = new Stage();
  const heard: string[] = [];
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
  // Adds a mask and then its window, so each mask lies directly below its own window. The mask's
  // callback and the button push different words when `beside` is true, which shows what closed
  // the window.
  const open = (name: string, tell: string, beside: boolean) => {
    const callback = () => heard.push(beside ? 'beside' : tell);
    stage.entry.getManager(MaskManager)?.showMaskInLayer({ hideWhenClickMask: beside, callback });
    const [window, cross] = [new Node('window'), new Node(name)] as const;
    cross.size = { width: 80, height: 80 };
    cross.addComponent(Button);
    cross.on(CLICK, () => heard.push(tell));
    window.addChild(cross);
    layer.addChild(window);
  };
  // This window could be closed both by its button and by its mask. It must add nothing to
  // `heard`, because only the front window may react.
  open('close_btn', 'the one behind', true);
  open(name, 'cross', hideWhenClickMask);
  await stage.seconds(0.5);
  closeFront();
  expect(heard).toEqual(expected);
});
