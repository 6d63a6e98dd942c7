/*
 * Runs the order bar's view on its real prefab, with substitute animation data, and samples the
 * cook's animation once per second while the bar is repeatedly hidden and shown.
 */
import { expect, it } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { SpineData } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { ChefController } from './ChefController';
import { ChefExchangePowerView } from './ChefExchangePowerView';

it('the cook in the order bar continues his animations after the bar was hidden', async () => {
  const { stage } = openEvent(ChefController, { startsRules: true });
  const path = 'remote/-activity/-chef/exchange/prefab/chef_exchange_power_view';
  const template = (await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path)) ?? expect.fail();
  const node = instantiate(template);
  const cook = node.find('mainSpine')?.getComponent(Skeleton) ?? expect.fail();
  // Each animation lasts 1.7 seconds, so one can finish and the next can start within the four
  // seconds that the bar stays visible.
  const moves = ['idle1', 'idle2'].map((name) => [name, { name, duration: 1.7, events: [] }] as const);
  cook.data = new SpineData('cook', new Map(moves), [], undefined);
  new ChefExchangePowerView().bindNode(node);
  engine.root.addChild(node);
  const seen = new Set<string>();
  for (let second = 0; second < 40; second++) {
    // Hides the bar for one second in five, at 0, 5, 10 and so on, so it also starts hidden.
    node.active = second % 5 > 0;
    await stage.seconds(1);
    seen.add(cook.animation);
  }
  expect(seen).toEqual(new Set(['idle1', 'idle2']));
});
