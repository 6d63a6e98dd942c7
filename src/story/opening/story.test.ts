import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PlayerManager } from '#data/PlayerManager';
import { fillSaveTables } from '#data/testTables';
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

afterEach(() => engine.reset());

/** These scenes do not load. */
const lose = (...scenes: readonly number[]) => {
  for (const scene of scenes) stage.forget(`remote/-story/scene${scene}/story`);
};
const isWatched = () => PlayerManager.instance?.userData.playerData.watchedStory;

it('passes over scenes that do not load, and waits for the player in the others', async () => {
  lose(1, 2);
  const shown = vi.fn();
  void story.showMeTheCampy().then(shown);
  await stage.seconds(9);
  expect([shown.mock.calls.length, isWatched()]).toEqual([1, false]);
  engine.root.find('start_new_life_btn')?.emit('click');
  await stage.seconds(3);
  expect([isWatched(), story.isViewVisible]).toEqual([true, false]);
});

it('asks again for a scene whose turn has come', async () => {
  lose(1);
  const findAgain = stage.forget('remote/-story/scene2/story');
  void story.showMeTheCampy();
  await stage.seconds(3.5);
  findAgain();
  await stage.seconds(4);
  expect(engine.root.find('quilt_btn')).toBeDefined();
});

it('lets the player in when no scene loads at all', async () => {
  lose(1, 2, 3);
  void story.showMeTheCampy();
  await stage.seconds(9);
  expect([isWatched(), story.isViewVisible]).toEqual([true, false]);
});

it('goes to the room only when all that the room needs is there', async () => {
  lose(1, 2, 3);
  const preloadGameNeedResources = vi.fn(async () => {
    if (preloadGameNeedResources.mock.calls.length < 4) throw new Error('offline');
  });
  const showViews = vi.fn();
  stage.entry.game = { preloadGameNeedResources, showViews } as never;
  void story.showMeTheCampy();
  await stage.seconds(9);
  expect([isWatched(), showViews.mock.calls.length]).toEqual([false, 0]);
  for (let second = 0; second < 9; second++) {
    stage.host.clock.forward(1000);
    await stage.seconds(0.5);
  }
  expect([isWatched(), showViews.mock.calls.length]).toEqual([true, 1]);
});
