/*
 * Runs the item animation on a headless stage with simulated time and checks when its callback and
 * its promise fire. Both tests start from `launch`, which records the two signals in `heard` in
 * the order they occur. The first lets the flight finish; the second cuts it short and then waits
 * beyond its normal end.
 */
import { expect, it } from 'vitest';
import templates from '#content/prefabs/remote/-activity/entrybuttons-j/prefab/btn_list';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import { Stage } from '#hosts/headless/Stage';
import { MidAutumnGetItemAnimation } from './MidAutumnGetItemAnimation';

async function launch() {
  const stage = new Stage();
  stage.prefab('thing', templates.get_item_animation);
  const template = await stage.entry.getManager(AssetsManager)?.loadPrefabAsync('thing');
  if (!template) throw new Error('The stage has no assets.');
  const node = instantiate(template);
  engine.root.addChild(node);
  const view = new MidAutumnGetItemAnimation();
  view.bindNode(node);
  const heard: string[] = [];
  const flight = view.setAnimationParam('', { x: 100, y: 100 }, { x: 300, y: 700 }, () => heard.push('arrived'));
  void flight.then(() => heard.push('over'));
  return { stage, node, heard };
}

it('moves to its target, calls `onArrive` once and destroys its node', async () => {
  const { stage, node, heard } = await launch();
  // The checks bracket the arrival: nothing is heard at 1.9 seconds, `arrived` at 2.1, and `over`
  // with the node gone by 2.3.
  await stage.seconds(1.9);
  expect(heard).toEqual([]);
  await stage.seconds(0.2);
  expect([heard, node.position]).toEqual([['arrived'], { x: 300, y: 700 }]);
  await stage.seconds(0.2);
  expect([heard, node.isValid]).toEqual([['arrived', 'over'], false]);
});

it('calls `onArrive` if a tutorial or a closing page ends the animation early', async () => {
  for (const cut of ['guide', 'screen']) {
    const { stage, node, heard } = await launch();
    await stage.seconds(0.7);
    const hurry = () => stage.entry.getManager(EventManager)?.dispatchEvent(EventName.GUIDE_STEP, { step: '210096' });
    if (cut === 'guide') hurry();
    else node.destroy();
    await stage.seconds(0.2);
    // A second event follows when the flight was already cut short. The exact match on `heard`
    // would expose a repeated `arrived`.
    hurry();
    await stage.seconds(2);
    expect([cut, heard, node.isValid]).toEqual([cut, ['arrived', 'over'], false]);
  }
});
