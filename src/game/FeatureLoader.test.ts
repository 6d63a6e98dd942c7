/*
 * Checks which features `FeatureLoader` downloads, when it does so, and when their controllers
 * start. Each test builds small features whose `load` notes its name in `heard` and registers a
 * controller that notes its own start. The order of the entries in `heard` thus shows the order of
 * loading and starting.
 */
import { beforeEach, expect, test } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import type { IGame } from '#framework/boot/IGame';
import { BaseController } from '#framework/classes/BaseController';
import { controller } from '#framework/classes/decorators';
import { Entry } from '#framework/Entry';
import { connectPorts } from '#framework/host/ports';
import { Stage } from '#hosts/headless/Stage';
import { FeatureLoader } from './FeatureLoader';

/**
 * Does nothing. `startChecks` needs a game only to pass it on when it starts new controllers.
 */
const game: IGame = {
  frontControllerNames: () => [],
  simulateSafeArea: () => {},
  prepare: async () => {},
  customManagerNames: () => [],
  loadAhead: () => {},
  loadFeatures: async () => {},
  controllerNames: () => [],
  viewControllerNames: () => [],
  laterNames: () => [],
  onLoadRootViewStart: () => {},
  rootViewController: () => '',
  startGameLogic: () => {},
};

let stage: Stage;
let heard: string[];
const started = (name: string) => Entry.getControllerByName(name, BaseController) !== undefined;

/** Creates a feature that players need from `level` on. Loading it registers one controller. */
function feature(name: string, level: number, download: () => Promise<void> = async () => {}) {
  // The class stays registered in later tests. It must not write to their lists, so it keeps the list of this test.
  const told = heard;
  return {
    name,
    feature: { concerns: (save: { level: number }) => save.level >= level },
    load: async () => {
      heard.push(name);
      await download();
      // Registers the class only after the download, so a failed download leaves no controller
      // behind.
      controller(name)(
        class extends BaseController {
          override onGameStart = () => void told.push(`${name} started`);
        },
      );
    },
  };
}

const reach = (level: number) => {
  if (PlayerManager.instance) PlayerManager.instance.userData.playerData.level = level;
};

beforeEach(() => {
  stage = new Stage();
  fillSaveTables();
  stage.entry.addManager(PlayerManager);
  heard = [];
});

test('loads needed features at the login, and others when the player reaches their level', async () => {
  reach(4);
  const loader = new FeatureLoader([feature('Store', 2), feature('Pass', 6), feature('Ranks', 9)]);
  // At level 4 only "Store" is due, since the others need levels 6 and 9.
  expect([await loader.loadNeeded(), heard]).toEqual([true, ['Store']]);
  loader.startChecks(game);
  // Six seconds are enough for one check, as checks are five seconds apart. It finds nothing new
  // and returns before starting anything, so "Store" is loaded but not started.
  await stage.seconds(6);
  expect(heard).toEqual(['Store']);
  reach(7);
  await stage.seconds(6);
  // The check that loads "Pass" starts everything registered since then, including "Store".
  expect(heard).toEqual(['Store', 'Pass', 'Store started', 'Pass started']);
  expect(['Store', 'Pass', 'Ranks'].map(started)).toEqual([true, true, false]);
});

test('a failed download does not stop other features, and is repeated when the connection is back', async () => {
  let isOnline = false;
  connectPorts({ text: async () => (isOnline ? 'build' : Promise.reject(new Error('offline'))) });
  const far = async () => {
    if (!isOnline) throw new Error('offline');
  };
  const broken = {
    ...feature('Unsure', 1),
    feature: {
      // A check that throws counts as needed, so this feature is loaded although nobody knows
      // whether it concerns the player.
      concerns: () => {
        throw new Error('no such table');
      },
    },
  };
  const loader = new FeatureLoader([feature('Far', 1, far), broken]);
  loader.startChecks(game);
  await stage.seconds(6);
  // The failed feature stays in the loader's list, which is why the next check can try it again.
  expect([started('Far'), started('Unsure')]).toEqual([false, true]);
  isOnline = true;
  await stage.seconds(6);
  expect(started('Far')).toBe(true);
});
