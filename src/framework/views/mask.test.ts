import { expect, test } from 'vitest';
import { Button, CLICK } from '#engine/components/Button';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { blankFrame, Stage } from '#hosts/headless/Stage';
import { ViewLayer } from '../FrameworkDefine';
import { closeFront } from './closeFront';
import { MaskManager } from './MaskManager';

test('a new mask shows the picture of the screen that it took, and later ones do, too', async () => {
  const stage = new Stage();
  const { screen } = stage.entry;
  if (screen) stage.entry.screen = { ...screen, capture: () => blankFrame('the screen') };
  const masks = stage.entry.getManager(MaskManager);
  const showsPicture = () => engine.root.find('snapshot')?.activeInHierarchy ?? false;
  for (let time = 0; time < 2; time++) {
    const mask = masks?.showMaskInLayer({ showSnapshot: true });
    await stage.seconds(0.5);
    expect(showsPicture()).toBe(true);
    masks?.hideMask(mask);
    await stage.seconds(0.5);
  }
});

test('a screen that comes back stays below the windows that are open', () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
  const [below, window, screen] = ['below', 'window', 'screen'].map((name) => new Node(name)) as [Node, Node, Node];
  layer.addChild(below);
  masks?.showMaskInLayer({});
  for (const node of [window, screen]) layer.addChild(node);
  masks?.layBelow(screen);
  expect([screen.siblingIndex, window.siblingIndex]).toEqual([1, 3]);
});

test('a mask that was given back asleep covers the screen the next time', async () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
  const first = masks?.showMaskInLayer({});
  // A page with a picture of the screen has opened over it.
  for (const each of layer.children) each.active = false;
  masks?.hideMask(first);
  await stage.seconds(0.5);
  expect(layer.children).toHaveLength(0);
  masks?.showMaskInLayer({});
  expect(layer.children.map((each) => each.activeInHierarchy)).toEqual([true]);
});

test('a button that is held when a mask comes is not pressed beneath it', () => {
  const stage = new Stage();
  const button = new Node('button');
  button.size = { width: 100, height: 100 };
  button.addComponent(Button);
  stage.entry.viewContainerForLayer(ViewLayer.Content).addChild(button);
  let clicks = 0;
  button.on(CLICK, () => clicks++);
  const press = (meanwhile: () => void) => {
    const finger = { id: 1, location: button.worldPosition, screen: button.worldPosition };
    engine.touches.start(finger);
    meanwhile();
    engine.touches.end(finger);
    return clicks;
  };
  expect(press(() => stage.entry.getManager(MaskManager)?.showMaskInLayer({ showMask: false }))).toBe(1);
  expect(press(() => stage.entry.getManager(MaskManager)?.showMaskInLayer({}))).toBe(1);
});

test('a mask that goes lets fingers through at once, but not the second tap of whoever closed it by a tap', async () => {
  const stage = new Stage();
  const masks = stage.entry.getManager(MaskManager);
  const isCovered = () => engine.touches.under({ x: 300, y: 300 }).length > 0;
  masks?.hideMask(masks.showMaskInLayer({}));
  expect(isCovered()).toBe(false);
  masks?.showMaskInLayer({ hideWhenClickMask: true });
  await stage.seconds(0.3);
  engine.touches.top({ x: 300, y: 300 })?.emit(CLICK);
  expect(isCovered()).toBe(true);
  await stage.seconds(0.2);
  expect(isCovered()).toBe(false);
});

test.each([
  ['by its cross', 'close_btn', false, ['cross']],
  ['as by a tap beside it', 'picture', true, ['beside']],
  ['not when it wants an answer', 'picture', false, []],
])('the key "Escape" closes the window in front: %s', async (_how, name, hideWhenClickMask, expected) => {
  const stage = new Stage();
  const heard: string[] = [];
  const layer = stage.entry.viewContainerForLayer(ViewLayer.Content);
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
  open('close_btn', 'the one behind', true);
  open(name, 'cross', hideWhenClickMask);
  await stage.seconds(0.5);
  closeFront();
  expect(heard).toEqual(expected);
});
