/*
 * Checks when a button with a price accepts a tap and when it ignores one. Each test gets a new
 * stage with a button in a long, scrolled list. One label lies inside the button and another
 * outside it, and the button is told about the second through `subsets`. `tap` returns how many
 * clicks arrived, so 0 means ignored and 1 means accepted.
 */
import { beforeEach, expect, test } from 'vitest';
import { CLICK } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { MaskManager } from '../views/MaskManager';
import { PriceButton } from './PriceButton';

const PLACE = { x: 300, y: 600 };
let stage: Stage;
let button: Node;
let press: PriceButton;
let words: Label;
/** A label that belongs to the button but is not inside it, as in the store. */
let other: Label;
let list: ScrollView;
let paid: number;

const finger = (location = PLACE) => ({ id: 1, location, screen: location });

/** Taps the button and returns the number of payments. `meanwhile` runs while the finger is on the button. */
function tap(meanwhile?: () => void): number {
  const before = paid;
  // The position is read again for each touch, so the finger still hits the button after a test
  // has moved or scrolled it.
  engine.touches.start(finger(button.worldPosition));
  meanwhile?.();
  engine.touches.end(finger(button.worldPosition));
  return paid - before;
}

function add(parent: Node, height: number): Node {
  const node = new Node();
  node.size = { width: 200, height };
  parent.addChild(node);
  return node;
}

beforeEach(async () => {
  stage = new Stage();
  paid = 0;
  const window = add(engine.root, 800);
  window.position = PLACE;
  list = window.addComponent(ScrollView);
  list.content = add(window, 3000);
  button = add(list.content, 80);
  press = button.addComponent(PriceButton);
  button.on(CLICK, () => paid++);
  words = add(button, 40).addComponent(Label);
  other = add(list.content, 40).addComponent(Label);
  press.subsets = [other.node];
  words.text = '10';
  await stage.frames();
  list.scrollTo({ y: 1100 });
  // The scroll above counts as a change of place. After this second the first tap of a test is
  // accepted.
  await stage.seconds(1);
});

test.each<[string, () => unknown]>([
  ['has just appeared', () => Object.assign(Object.assign(button, { active: false }), { active: true })],
  ['has just changed', () => Object.assign(words, { text: '30' })],
  ['has just changed in another layer', () => Object.assign(other, { text: '30' })],
  ['has just moved below the finger', () => Object.assign(button, { y: button.y + 50 })],
  ['was just scrolled there by code', () => list.scrollTo({ y: 1150 })],
  ['has just been paid', () => tap()],
  ['was covered by a window until now', () => stage.entry.getManager(MaskManager)?.lastUncovering.record()],
])('ignores a tap on a price that %s', async (_what, change) => {
  // The first tap proves that the button works, and the pause lets the effect of that payment end.
  // The next 0 is therefore due to `change` alone.
  expect(tap()).toBe(1);
  await stage.seconds(0.6);
  change();
  expect(tap()).toBe(0);
  await stage.seconds(0.6);
  expect(tap()).toBe(1);
});

test('ignores a tap on a price that the screen shows only now, because its pictures were being decoded', async () => {
  const renderer = { isLate: true, draw: () => {} };
  Object.assign(engine.host, { renderer });
  words.text = '30';
  // Two seconds would be enough for a new price, but the renderer was late all the time, so the
  // wait counts only from the next line on.
  await stage.seconds(2);
  renderer.isLate = false;
  expect(tap()).toBe(0);
  await stage.seconds(0.3);
  // The price is visible. Other pictures that are decoded now don't matter.
  renderer.isLate = true;
  await stage.frames();
  renderer.isLate = false;
  await stage.seconds(0.3);
  expect(tap()).toBe(1);
});

test('ignores repeated taps that began before a new price, until the player pauses or touches something else', async () => {
  const tapOn = async (): Promise<number> => {
    const before = paid;
    for (let times = 0; times < 6; times++) {
      tap();
      await stage.seconds(0.2);
    }
    return paid - before;
  };
  // Six taps in 1.2 seconds pay only twice, because a tap soon after a payment is ignored.
  expect(await tapOn()).toBe(2);
  words.text = '30';
  expect(await tapOn()).toBe(0);
  // Together with the 0.2 seconds after the last tap, the player has now paused for 0.6 seconds.
  await stage.seconds(0.4);
  expect(tap()).toBe(1);
  words.text = '60';
  expect(await tapOn()).toBe(0);
  stage.tap({ x: 700, y: 1200 });
  expect(tap()).toBe(1);
});

test('accepts repeated taps after three seconds', async () => {
  tap();
  await stage.seconds(0.2);
  words.text = '30';
  let waited = 0;
  // `waited` grows by 0.2 for each ignored tap. The limit of 6 ends the loop if no tap is ever
  // accepted, and the check below allows 2.5 to 3.5 seconds.
  for (; waited < 6 && !tap(); waited += 0.2) await stage.seconds(0.2);
  expect(waited).toBeCloseTo(3, 0);
});

test('ignores a tap if the price or the button changes while the finger is down', async () => {
  expect(tap(() => Object.assign(words, { text: '30' }))).toBe(0);
  await stage.seconds(0.6);
  expect(tap(() => Object.assign(Object.assign(press, { interactable: false }), { interactable: true }))).toBe(0);
  expect(tap()).toBe(1);
});

test('accepts a tap soon after the player has scrolled, but not the tap that stops the list', async () => {
  engine.touches.start(finger());
  for (let y = 600; y < 700; y += 20) {
    engine.touches.move(finger({ x: 300, y }));
    await stage.frames();
  }
  engine.touches.end(finger({ x: 300, y: 700 }));
  await stage.seconds(0.1);
  // The list is still rolling 0.1 seconds after the swipe. The first tap stops it, the second one
  // pays.
  expect([tap(), tap()]).toEqual([0, 1]);
});

test('accepts taps while a countdown on the button changes', async () => {
  for (const second of [9, 8, 7]) {
    words.text = `1:0${second}`;
    await stage.seconds(0.3);
  }
  expect(tap()).toBe(1);
});
