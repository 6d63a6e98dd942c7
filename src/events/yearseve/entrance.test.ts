/*
 * Tests what happens when firecrackers arrive at the entrance, and when their page opens by
 * itself. The event runs on a test stage on which time passes through `stage.seconds`. Two
 * functions are replaced: the player's place comes from a flag, and the start of a guide is only
 * recorded.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { openEvent } from '#activity/testing/openEvent';
import { BoardController } from '#board/registry/BoardController';
import { instantiate } from '#engine/prefab/instantiate';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { EventManager } from '#framework/hooks/EventManager';
import '#framework/views/ViewAnimators';
import { openOnceADay } from './openWhipAutomatically';
import './BangerWhipView';
import { BangerWhipViewController } from './BangerWhipViewController';
import { YearsEveController } from './YearsEveController';
import { YearsEveEntrance } from './YearsEveEntrance';

/**
 * Needs `vi.hoisted`, because `vi.mock` calls are moved to the top of the module, above ordinary
 * constants.
 */
const player = vi.hoisted(() => ({ isAtBoard: true, guides: [] as string[] }));
vi.mock('#activity/playerLocation', async (original) => ({
  ...(await original<object>()),
  isInBoard: () => player.isAtBoard,
}));
vi.mock('#common/guides', async (original) => ({
  ...(await original<object>()),
  // `push` returns the new length, at least 1, so each start is reported as a success.
  startGuide: (name: string) => player.guides.push(name) > 0,
}));

beforeEach(() => {
  player.guides.length = 0;
});

it('starts the tutorial with the first firecracker if the player is still at the board, and gives the rest of a chain', async () => {
  const { stage, rules } = openEvent(YearsEveController, { startsRules: true });
  const path = 'remote/-activity/-yearseve/entrance/years_eve_entrance';
  const template = (await stage.entry.getManager(AssetsManager)?.loadPrefabAsync(path)) ?? expect.fail();
  const cell = new YearsEveEntrance();
  cell.bindNode(instantiate(template));
  // Sends firecrackers to the entrance and, if `leaves` is true, takes the player away before the
  // animation is over. Returns the number of guides started so far and the number of firecrackers.
  const arrive = async (leaves: boolean) => {
    player.isAtBoard = true;
    EventManager.instance?.dispatchEvent(EventName.UP_BRANGER, { showAnimation: true, worldPoint: { x: 0, y: 0 } });
    player.isAtBoard = !leaves;
    await stage.seconds(4);
    return [player.guides.length, rules.activityData?.banger];
  };
  expect(await arrive(true)).toEqual([0, 0]);
  // A chain has 16 firecrackers, so 15 complete it after the first.
  expect(await arrive(false)).toEqual([1, 15]);
});

/** Test double for the transition that is running while the player opens the board. */
@registerClass('AnimationViewController')
class Curtain extends BaseController {
  curtainAnimating = true;
}

it('opens the page once a day if the player has firecrackers, after the transition', async () => {
  const { stage, rules } = openEvent(YearsEveController, { startsRules: true });
  const whip = stage.controller(BangerWhipViewController);
  const curtain = stage.controller(Curtain);
  Object.assign(rules.activityData ?? {}, { banger: 3 });
  player.isAtBoard = true;
  const come = async () => {
    BoardController.enterBoard(BoardType.MAIN);
    openOnceADay(BoardType.MAIN);
    await stage.seconds(3);
    return whip.isViewVisible;
  };
  // The transition still runs, so the page stays closed. It must open later without a second call,
  // as soon as the transition has ended.
  const seen = [await come()];
  curtain.curtainAnimating = false;
  await stage.seconds(3);
  seen.push(whip.isViewVisible);
  whip.hideView();
  await stage.seconds(1);
  // Coming back on the same day must not open the page again.
  seen.push(await come());
  expect(seen).toEqual([false, true, false]);
});
