import { beforeEach, expect, test } from 'vitest';
import { CLICK } from '#engine/components/Button';
import { Label } from '#engine/components/Label';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { MaskManager } from '../views/MaskManager';
import { PriceButton } from './PriceButton';

const PLACE = { x: 300, y: 600 };
let stage: Stage;
let button: Node;
let words: Label;
let paid: number;

function tap(): number {
  const before = paid;
  const finger = { id: 1, location: PLACE, screen: PLACE };
  engine.touches.start(finger);
  engine.touches.end(finger);
  return paid - before;
}

beforeEach(async () => {
  stage = new Stage();
  paid = 0;
  button = new Node('buy_btn');
  button.size = { width: 200, height: 80 };
  button.addComponent(PriceButton);
  button.on(CLICK, () => paid++);
  const label = new Node('price');
  words = label.addComponent(Label);
  words.text = '10';
  button.addChild(label);
  engine.root.addChild(button);
  button.worldPosition = PLACE;
  await stage.seconds(1);
});

test.each([
  ['has just come', () => Object.assign(Object.assign(button, { active: false }), { active: true })],
  ['has just changed', () => Object.assign(words, { text: '30' })],
  ['has just slid beneath the finger', () => Object.assign(button, { worldPosition: { x: 300, y: 800 } })],
  ['lay beneath a window until now', () => stage.entry.getManager(MaskManager)?.uncovered.change()],
])('a price that %s is not paid', async (_what, change) => {
  expect(tap()).toBe(1);
  change();
  await stage.frames(2);
  button.worldPosition = PLACE;
  expect(tap()).toBe(0);
  await stage.seconds(0.6);
  expect(tap()).toBe(1);
});

test('a clock on it runs on, and keeps nobody from paying', async () => {
  for (const second of [9, 8, 7]) {
    words.text = `1:0${second}`;
    await stage.seconds(0.3);
  }
  expect(tap()).toBe(1);
});
