import { beforeEach, expect, it } from 'vitest';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { RedDot } from './RedDot';
import { RedDotManager } from './RedDotManager';
import { RedDotType } from './RedDotType';
import { refreshRedDots } from './refreshRedDots';

let mail = 0;
let notice = false;
RedDotManager.when(RedDotType.Email, () => mail > 0);
RedDotManager.when(RedDotType.Notice, () => notice);
RedDotManager.when(RedDotType.Friend, () => {
  throw new Error('no friends');
});

let stage: Stage;
async function dot(...types: RedDotType[]): Promise<RedDot> {
  const node = new Node('red_dot');
  node.height = 20;
  const marker = node.addComponent(RedDot);
  marker.types = types;
  engine.root.addChild(node);
  await stage.seconds(0.1);
  return marker;
}

beforeEach(() => {
  stage = new Stage();
  mail = 0;
  notice = false;
});

it('shows while one of its types is due, and follows each refresh as a whole', async () => {
  const both = await dot(RedDotType.Notice, RedDotType.Email);
  const other = await dot(RedDotType.Friend, RedDotType.GameStone);
  expect([both.node.active, other.node.active]).toEqual([false, false]);
  notice = true;
  refreshRedDots(RedDotType.Email);
  expect(both.node.active).toBe(true);
  both.clear();
  refreshRedDots(RedDotType.Notice, RedDotType.Email);
  expect(both.node.active).toBe(false);
});

it('bounces back to where it was drawn, and is forgotten with its node', async () => {
  mail = 1;
  const marker = await dot(RedDotType.Email);
  const rest = marker.node.y;
  expect(rest).toBe(-10);
  await stage.seconds(0.5);
  expect(marker.node.scaleX).not.toBe(1);
  marker.node.destroy();
  await stage.seconds(0.1);
  expect(() => refreshRedDots(RedDotType.Email)).not.toThrow();
});
