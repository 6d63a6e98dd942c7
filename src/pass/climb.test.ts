/*
 * Registers a climbing pass once, then opens a new event with its page showing before each test.
 * The tests change the pass through its rules, let stage time pass in steps, and take three
 * readings: claimed rewards, height of the marker, and whether the mask is active. Rewards are
 * expected before the figure moves, so the readings are taken during the animation and again after
 * it.
 */
import { beforeEach, expect, it } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { climbRows, climbScreen } from '#content/prefabs/kit/climb';
import { frame } from '#content/prefabs/kit/picture';
import { classByName, type NewClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import '#framework/views/ViewAnimators';
import { engine } from '#engine/Engine';
import type { BasePassCardViewController } from './BasePassCardViewController';
import { PassReward } from './PassReward';
import { registerPass } from './registerPass';
import { ClimbingPassView } from './screen/ClimbingPassView';

/* Tests the climbing page with the pass of the main board. */

const FOLDER = 'remote/test/climb';

registerPass('MainPassCard', {
  folder: FOLDER,
  screen: ClimbingPassView,
  climb: { idleAnimation: 'sits', climbAnimation: 'flies', progressKeyPrefix: 'climbed_' },
});

let event: OpenEvent<BasePassCardViewController>;
const pass = () => event.rules;
const claimed = () => pass().getClaimedIdsByType(PassReward.Normal).length;
/**
 * A missing view or marker reads as 0. The check that the figure ends above the ground then fails,
 * so the first two tests can't pass without a figure.
 */
const height = () => pass().getView()?.getNodeWithName('marker')?.y ?? 0;
const isMasked = () => engine.root.find('topUIContainer')?.find('mask')?.activeInHierarchy ?? false;
/**
 * Adds only the difference to the target, so the total lands exactly on it whatever was earned
 * before.
 */
const earnLevel = (level: number) => {
  pass().addPoints(pass().getTargetByLevel(level) - pass().getAllPassCardExp());
  pass().passCardUpLevel();
};

beforeEach(async () => {
  event = openEvent(classByName('MainPassCardViewController') as NewClass<BasePassCardViewController>);
  const look = { folder: FOLDER, title: '', marker: 'someone', points: frame('res_1') };
  const screen = climbScreen('screen', { ...look, names: ['', '', ''], prices: ['', ''] });
  // The prefabs must be on the stage before `showView()` needs them.
  for (const [name, draft] of Object.entries({ ...climbRows(), main_pass_card_view: screen })) {
    event.stage.prefab(`${FOLDER}/${name}`, draft);
  }
  pass().gameStart();
  pass().showView();
  await event.stage.seconds(1);
});

it('claims the rewards of new levels before the figure moves, and animates the levels once', async () => {
  const ground = height();
  expect([claimed(), isMasked()]).toEqual([0, false]);
  pass().hideView();
  await event.stage.seconds(1);
  earnLevel(4);
  pass().showView(true);
  await event.stage.seconds(0.5);
  expect([claimed(), height(), isMasked()]).toEqual([3, ground, true]);
  await event.stage.seconds(8);
  const above = height();
  expect([claimed(), above > ground, isMasked()]).toEqual([3, true, false]);
  pass().hideView();
  await event.stage.seconds(1);
  pass().showView();
  // At this same moment the first opening still had the figure on the ground. Finding it at
  // `above` already, without a mask, shows that nothing is animated again.
  await event.stage.seconds(0.5);
  expect([height(), isMasked()]).toEqual([above, false]);
});

it('animates a level that was bought for diamonds, and a touch skips the animation', async () => {
  const ground = height();
  event.save.resData.setResourceByType(ResourceType.Diamond, 300);
  expect(pass().unlockLevel(1)).toBe(true);
  await event.stage.seconds(0.5);
  expect([claimed(), isMasked()]).toEqual([1, true]);
  event.stage.tap();
  await event.stage.seconds(0.5);
  expect([height() > ground, isMasked()]).toEqual([true, false]);
});

it('stops blocking touches if the page closes during the animation', async () => {
  earnLevel(3);
  pass().hideView();
  await event.stage.seconds(1);
  pass().showView(true);
  // Closes the page while the mask is still up. The two rewards stay claimed, because claiming
  // does not wait for the figure.
  await event.stage.seconds(0.6);
  pass().hideView();
  await event.stage.seconds(3);
  expect([claimed(), isMasked()]).toEqual([2, false]);
});
