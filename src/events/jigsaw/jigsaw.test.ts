/*
 * Tests the rules of the event against a mocked server: entrances, boxes, the picture, bought
 * pieces and the change to a new run. Each test gets a new event whose odds are already loaded,
 * and the player starts with one universal piece, which is point 0. This start piece is part of
 * many expected counts. Time is moved in hours from the start of the run, and hour 49 is after the
 * end of play.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { entranceOf } from '#activity/entrances/Entrance';
import { type OpenEvent, openEvent } from '#activity/testing/openEvent';
import { JigsawModel } from '#config/generated/models';
import { packNumber } from '#config/packNumber';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { BaseController } from '#framework/classes/BaseController';
import { classByName, type NewClass } from '#framework/classes/registry';
import { ClientActivityType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { make } from '#schema/codec';
import { ChangeItemSchema, EnActivityType } from '#schema/pb';
import { JigsawController } from './JigsawController';
import './register';

const askServer = vi.hoisted(() => vi.fn());
vi.mock('#net/askServer', () => ({ askServer }));

let event: OpenEvent<JigsawController>;
let jigsaw: JigsawController;
const energy = () => event.save.resData.getResourceByType(ResourceType.Power);

beforeEach(async () => {
  askServer.mockReset().mockResolvedValue({ group: 1 });
  event = openEvent(JigsawController);
  jigsaw = event.rules;
  // Boxes cannot be opened before the odds are loaded, so this must finish before a test draws.
  await jigsaw.loadOdds();
});

it('shows its entrance from the display level on, and the entrance of its pass from the play level on', async () => {
  // The test does not import this class, so it finds it by name in the registry.
  event.stage.controller(classByName('JigsawPassCardViewController') as NewClass<BaseController>);
  const doors = () =>
    [4, 10].map((level) => {
      event.save.playerData.level = level;
      const { JIGSAW, JIGSAW_PASS } = ClientActivityType;
      return [JIGSAW, JIGSAW_PASS].map((type) => entranceOf(type)?.canShow());
    });
  // Both entrances must look the same during play and after its end. They disappear only by hour
  // 73.
  for (const hours of [1, 49]) {
    await event.at(hours);
    expect(doors()).toEqual([
      [true, false],
      [true, true],
    ]);
  }
  await event.at(73);
  expect(doors().flat()).not.toContain(true);
});

describe('boxes', () => {
  it('can be opened after the odds are loaded', async () => {
    // Only the first request fails. The second one gets the default answer, which shows that a
    // failed load can be repeated.
    askServer.mockRejectedValueOnce(new Error('no answer'));
    // Needs an event of its own, because the shared one already has its odds.
    const { rules } = openEvent(JigsawController);
    await rules.loadOdds();
    expect(rules.isReady).toBe(false);
    await rules.loadOdds();
    expect(rules.isReady).toBe(true);
  });

  it('contain a universal piece after a fixed number of boxes without one', () => {
    // A value close to 1 selects the end of the weights, so an ordinary draw gives piece 9.
    vi.spyOn(Math, 'random').mockReturnValue(0.99);
    const all = packNumber('jigsawAnyPieceFrom');
    const drawn = Array.from({ length: all }, () => jigsaw.openBox());
    expect([...new Set(drawn.slice(0, -1))]).toEqual([9]);
    // The last box gives piece 0 instead of 9 and resets the counter. Together with the start
    // piece, the player then has 2 universal pieces.
    expect([drawn.at(-1), jigsaw.countOf(9), jigsaw.countOf(0), jigsaw.record?.boxGetCount]).toEqual([
      0,
      all - 1,
      2,
      0,
    ]);
  });

  it('contain a universal piece if the saved number of boxes is already above the limit', () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.99);
    // A check for exactly the limit would miss this value and never give the piece.
    Object.assign(jigsaw.record ?? {}, { boxGetCount: 60 });
    expect([jigsaw.openBox(), jigsaw.record?.boxGetCount]).toEqual([0, 0]);
  });
});

describe('the picture', () => {
  // A function, because `jigsaw` is replaced before each test.
  const all = () => jigsaw.pieces.map(({ point }) => point);

  it('gives its reward once with the last piece, and starts again without removing unused pieces', () => {
    // Two of each kind, so that one is left over when the picture is complete.
    for (const point of all()) jigsaw.addJigsawRes(point, 2);
    const before = energy();
    const steps = all().map((point) => jigsaw.place(point));
    expect(steps.slice(0, -1).every((step) => step && !step.rewards)).toBe(true);
    expect(steps.at(-1)?.rewards).toEqual(jigsaw.pictureReward);
    // The last `place` has already cleared the picture, so `finishPicture` finds nothing to finish
    // and the reward of 60 energy is not paid twice.
    expect([energy() - before, jigsaw.placedPieces, jigsaw.countOf(1), jigsaw.finishPicture()]).toEqual([
      60,
      [],
      1,
      undefined,
    ]);
  });

  it.each([
    ['a piece that the player does not have', () => jigsaw.place(2)],
    ['a place that is not empty', () => jigsaw.place(1)],
    ['a place outside of the picture', () => jigsaw.place(JigsawModel.modelsArray.length, 0)],
  ])('refuses %s, and removes no piece', (_, place) => {
    jigsaw.addJigsawRes(1, 2);
    jigsaw.place(1);
    // One of the two pieces is in the picture, so 1 is left, and the universal start piece is
    // untouched.
    expect([place(), jigsaw.countOf(1), jigsaw.countOf(0), jigsaw.placedPieces]).toEqual([undefined, 1, 1, [1]]);
  });

  it('counts each placed piece as unsaved play', () => {
    jigsaw.addJigsawRes(1, 1);
    // Adding the piece may count as play too. After this reset, only `place` can set the flag.
    unsentPlay.markSent();
    jigsaw.place(1);
    expect(unsentPlay.exists).toBe(true);
  });

  it('accepts a universal piece in every place', () => {
    // The second argument is the piece to spend. The result has no rewards because the picture is
    // not complete.
    expect(jigsaw.place(7, 0)).toEqual({});
    expect([jigsaw.countOf(0), jigsaw.placedPieces]).toEqual([0, [7]]);
  });
});

it.each([
  ['during the event run', 10, 1, true],
  ['only from the required level on', 9, 1, false],
  ['as energy after play has ended', 10, 49, true],
])('delivers a bought piece %s', async (_when, level, hours, canTake) => {
  event.save.playerData.level = level;
  await event.at(hours);
  expect(jigsaw.canTake()).toBe(canTake);
});

it('accepts only server counts of its own event run, and keeps the placed pieces', () => {
  jigsaw.addJigsawRes(1, 1);
  jigsaw.place(1);
  const change = { activityType: EnActivityType.ACTIVITY_TYPE_JIGSAW, itemType: 3, amount: 4 };
  jigsaw.setCount(make(ChangeItemSchema, { ...change, activityId: '1' }));
  // Another run ID, so the amount 9 must be ignored and the count stays at 4.
  jigsaw.setCount(make(ChangeItemSchema, { ...change, activityId: '2', amount: 9 }));
  expect([jigsaw.countOf(3), jigsaw.placedPieces]).toEqual([4, [1]]);
});

it('starts each event run with one universal piece only', () => {
  jigsaw.addJigsawRes(0, 5);
  jigsaw.addJigsawRes(4, 2);
  jigsaw.place(4);
  // Neither the 5 added universal pieces nor the placed piece may reach run 2.
  event.begin(2);
  expect([jigsaw.countOf(0), jigsaw.countOf(4), jigsaw.placedPieces, jigsaw.record?.activityId]).toEqual([
    1,
    0,
    [],
    '2',
  ]);
});
