/*
 * Opens the event on a test stage and checks how many points the taps on a van give to the pass,
 * and how often the prompt uses a fish. Each test gets a newly opened event. Time moves on when a
 * test runs frames or seconds, so taps between two such steps happen at the same moment.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { TouchEvent } from '#engine/Touches';
import { classByName, type NewClass } from '#framework/classes/registry';
import '#framework/views/ViewAnimators';
import type { BasePassCardViewController } from '#pass/BasePassCardViewController';
import { CarType, PetEventViewController } from './PetEventViewController';
import './PetEventView';
import { PetPassCardController } from './PetPassCardController';
import './PetUsePromptView';
import { PetUsePromptViewController } from './PetUsePromptViewController';
import './register';

let event: OpenEvent<PetPassCardController>;
let pass: BasePassCardViewController;
let vans: PetEventViewController;
/** Seconds after which the van is moving, and seconds after which its view has closed. */
const SECONDS_TO_START = 4.2;
const SECONDS_TO_CLOSE = 20;

/**
 * Rounds because the division may not give a whole number: 4.2 seconds are 42 frames at 10 per
 * second and 252 at 60.
 */
const run = (seconds: number, dt: number) => event.stage.frames(Math.round(seconds / dt), dt);
const tapVan = () => vans.getView()?.boundNode.find('car$UITransform')?.emit(TouchEvent.Start);

beforeEach(() => {
  event = openEvent(PetPassCardController, { startsRules: true });
  pass = event.stage.controller(classByName('PetPassCardViewController') as NewClass<BasePassCardViewController>);
  vans = event.stage.controller(PetEventViewController);
});

it.each([10, 60])('gives the same points for the same taps at %i frames per second', async (frames) => {
  const dt = 1 / frames;
  vans.showViewWithCarType(CarType.NORMAL);
  await run(1, dt);
  // Comes before the van moves and must not count. Of the seven taps in this test, only the five
  // in the loop give a point.
  tapVan();
  await run(SECONDS_TO_START, dt);
  for (let second = 0; second < 5; second++) {
    tapVan();
    await run(1, dt);
  }
  // The points are added while the van is still on the screen.
  expect(pass.passCardValue).toBe(5);
  await run(SECONDS_TO_CLOSE, dt);
  tapVan();
  expect([pass.passCardValue, vans.isViewVisible]).toEqual([5, false]);
});

it('counts at most 10 taps per second, and keeps the points if the view is closed early', async () => {
  const announce = vi.spyOn(pass, 'announce');
  vans.showViewWithCarType(CarType.SPLENDID);
  await event.stage.seconds(SECONDS_TO_START + 1);
  // No frame runs between these taps, so they fall into one second: 10 of the 12 count, at 3
  // points each, which gives 30.
  for (let tap = 0; tap < 12; tap++) tapVan();
  vans.hideView();
  await event.stage.seconds(SECONDS_TO_CLOSE);
  expect([pass.passCardValue, announce.mock.calls.length]).toEqual([30, 1]);
});

it('uses a needed fish once, and only after the confirmation', async () => {
  const prompt = event.stage.controller(PetUsePromptViewController);
  const feed = vi.fn();
  const answer = async (button: string) => {
    prompt.showView(feed);
    await event.stage.seconds(1);
    // Clicks twice without a pause, because a second click must not use another fish.
    for (let tap = 0; tap < 2; tap++) prompt.getView()?.boundNode.find(button)?.emit('click');
    await event.stage.seconds(1);
    return [feed.mock.calls.length, prompt.isViewVisible];
  };
  // Both answers share `feed`, so its calls add up: 0 after the first button, then 1.
  expect(await answer('red_btn')).toEqual([0, false]);
  expect(await answer('ok_btn')).toEqual([1, false]);
});
