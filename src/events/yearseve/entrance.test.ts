import { expect, it, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { EventManager } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { YearsEveController } from './YearsEveController';
import { YearsEveEntrance } from './YearsEveEntrance';

const player = vi.hoisted(() => ({ isAtBoard: true, guides: [] as string[] }));
vi.mock('#activity/popups/where', async (original) => ({
  ...(await original<object>()),
  isInBoard: () => player.isAtBoard,
}));
vi.mock('#common/guides', async (original) => ({
  ...(await original<object>()),
  startGuide: (name: string) => player.guides.push(name) > 0,
}));

it('explains the first banger to whoever still sees it arrive, and gives the rest of a whip with that', async () => {
  const { stage, rules } = openEvent(YearsEveController, { started: true });
  const path = 'remote/-activity/-yearseve/entrance/years_eve_entrance';
  const template = (await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path)) ?? expect.fail();
  const cell = new YearsEveEntrance();
  cell.bindNode(instantiate(template));
  const arrive = async (leaves: boolean) => {
    player.isAtBoard = true;
    EventManager.instance?.dispatchEvent(EventName.UP_BRANGER, { showAnimation: true, worldPoint: { x: 0, y: 0 } });
    player.isAtBoard = !leaves;
    await stage.seconds(4);
    return [player.guides.length, rules.activityData?.banger];
  };
  expect(await arrive(true)).toEqual([0, 0]);
  expect(await arrive(false)).toEqual([1, 15]);
});
