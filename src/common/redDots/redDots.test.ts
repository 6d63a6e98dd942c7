/*
 * Runs real dots on a headless stage and checks when they are visible, how they bounce and that
 * they are unregistered. The conditions are set once for all tests, because `RedDotManager` keeps
 * them in static maps. The tests control them through `mail` and `notice`.
 */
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
RedDotManager.setCondition(RedDotType.Email, () => mail > 0);
RedDotManager.setCondition(RedDotType.Notice, () => notice);
// `RedDotManager` logs this error and treats the type as not due, so the dot stays hidden and the
// refresh continues.
RedDotManager.setCondition(RedDotType.Friend, () => {
  throw new Error('no friends');
});

let stage: Stage;
async function dot(...types: RedDotType[]): Promise<RedDot> {
  const node = new Node('red_dot');
  node.height = 20;
  const marker = node.addComponent(RedDot);
  marker.types = types;
  engine.root.addChild(node);
  // A dot registers one frame after its start. Until then it is inactive and a refresh does not
  // reach it.
  await stage.seconds(0.1);
  return marker;
}

beforeEach(() => {
  stage = new Stage();
  mail = 0;
  notice = false;
});

it('is visible while one of its types is due, and checks all its types at each refresh', async () => {
  const both = await dot(RedDotType.Notice, RedDotType.Email);
  const other = await dot(RedDotType.Friend, RedDotType.GameStone);
  expect([both.node.active, other.node.active]).toEqual([false, false]);
  notice = true;
  // Names only `Email` although `notice` has changed. The dot is registered for both types and
  // asks for both.
  refreshRedDots(RedDotType.Email);
  expect(both.node.active).toBe(true);
  both.clear();
  refreshRedDots(RedDotType.Notice, RedDotType.Email);
  expect(both.node.active).toBe(false);
});

it('bounces at its position, not together with the next dot, and is unregistered with its node', async () => {
  mail = 1;
  const marker = await dot(RedDotType.Email);
  const other = await dot(RedDotType.Email);
  // The anchor moves to the lower edge of a node with height 20: 0 - 20 / 2 = -10.
  expect(marker.node.y).toBe(-10);
  const widths: (readonly [number, number])[] = [];
  for (let i = 0; i < 30; i++) {
    await stage.seconds(0.1);
    widths.push([marker.node.scaleX, other.node.scaleX]);
  }
  expect(widths.some(([width]) => width !== 1)).toBe(true);
  // The second dot waits 0.5 seconds longer, which is about five samples of 0.1 seconds.
  expect(widths.filter(([one, two]) => one !== 1 && two === 1).length).toBeGreaterThan(3);
  marker.node.destroy();
  await stage.seconds(0.1);
  expect(() => refreshRedDots(RedDotType.Email)).not.toThrow();
});
