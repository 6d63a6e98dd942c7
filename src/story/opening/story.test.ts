/*
 * Runs the opening story on a headless stage, with simulated seconds and scenes that can be made
 * unavailable. The tests check that lost scenes are skipped or tried again, and that the game
 * opens after the story and not before the first room is loaded. The chosen seconds depend on the
 * retry pauses in the story's view.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testing/testTables';
import { engine } from '#engine/Engine';
import { Stage } from '#hosts/headless/Stage';
import { StoryViewController } from './StoryViewController';
import '#framework/views/ViewAnimators';
import './StoryView';

let stage: Stage;
let story: StoryViewController;

beforeEach(async () => {
  stage = new Stage();
  fillSaveTables();
  stage.entry.addManager(PlayerManager);
  story = stage.controller(StoryViewController);
  story.showView();
  await stage.seconds(0.2);
});

// Clears the shared engine, so that nodes of one test are not found by the next.
afterEach(() => engine.reset());

/** Makes these scenes impossible to load. */
const lose = (...scenes: readonly number[]) => {
  for (const scene of scenes) stage.makeUnavailable(`remote/-story/scene${scene}/story`);
};
const isWatched = () => PlayerManager.instance?.userData.playerData.watchedStory;

it('skips scenes that cannot be loaded, and waits for a tap in the others', async () => {
  lose(1, 2);
  const shown = vi.fn();
  void story.showMeTheCampy().then(shown);
  // Two lost scenes cost about four seconds of retry pauses, so by now the third scene is waiting
  // for its tap.
  await stage.seconds(9);
  expect([shown.mock.calls.length, isWatched()]).toEqual([1, false]);
  engine.root.find('start_new_life_btn')?.emit('click');
  await stage.seconds(3);
  expect([isWatched(), story.isViewVisible]).toEqual([true, false]);
});

it('tries again to load a scene when it is needed', async () => {
  lose(1);
  const findAgain = stage.makeUnavailable('remote/-story/scene2/story');
  void story.showMeTheCampy();
  // Scene 1 is given up after about two seconds. The preload of scene 2 then fails twice, and so
  // does the first attempt of the reload. The scene comes back in time for the last attempt, at
  // about four seconds.
  await stage.seconds(3.5);
  findAgain();
  await stage.seconds(4);
  expect(engine.root.find('quilt_btn')).toBeDefined();
});

it('starts the game if no scene can be loaded', async () => {
  lose(1, 2, 3);
  void story.showMeTheCampy();
  await stage.seconds(9);
  expect([isWatched(), story.isViewVisible]).toEqual([true, false]);
});

it('opens the first room only when everything for it is loaded', async () => {
  lose(1, 2, 3);
  const preloadGameNeedResources = vi.fn(async () => {
    // The current call is already counted, so calls one to three fail and the fourth succeeds.
    if (preloadGameNeedResources.mock.calls.length < 4) throw new Error('offline');
  });
  const showViews = vi.fn();
  stage.entry.game = { preloadGameNeedResources, showViews } as never;
  void story.showMeTheCampy();
  await stage.seconds(9);
  expect([isWatched(), showViews.mock.calls.length]).toEqual([false, 0]);
  for (let second = 0; second < 9; second++) {
    // The host's clock is moved separately from the stage's seconds, so that the waiting retries
    // of the room can go on.
    stage.host.clock.forward(1000);
    await stage.seconds(0.5);
  }
  expect([isWatched(), showViews.mock.calls.length]).toEqual([true, 1]);
});
