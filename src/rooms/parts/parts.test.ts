/*
 * Checks furniture animation, the build sequence of a room, the choice of the next puzzle and the
 * hiding of a scaffold. Most of the animation tests advance time with the headless stage and then
 * read which animation a skeleton shows. Each test gets a new stage, and the engine is reset
 * afterwards, so nodes that one test adds to the root do not reach the next.
 */
import { afterEach, beforeEach, describe, expect, it } from 'vitest';
import { SpineData } from '#engine/assets/assets';
import { Skeleton } from '#engine/components/Skeleton';
import { engine } from '#engine/Engine';
import { Node } from '#engine/Node';
import { Stage } from '#hosts/headless/Stage';
import { RoomPuzzleStep } from '../puzzle/RoomPuzzleDefines';
import { ActRoomObjectParent } from './ActRoomObjectParent';
import { Room } from './Room';
import { RoomEditor } from './RoomEditor';
import { RoomMultipleObjectBuilder } from './RoomMultipleObjectBuilder';
import { RoomObjectParent } from './RoomObjectParent';

let stage: Stage;

beforeEach(() => {
  stage = new Stage();
});

afterEach(() => engine.reset());

/**
 * Creates a piece of furniture whose animations last this number of seconds. Without `seconds`, it has no skeleton
 * data.
 */
function figure(objectIds: readonly string[], seconds?: number, Parent = RoomObjectParent): RoomObjectParent {
  const node = new Node('figure');
  engine.root.addChild(node);
  const skeleton = node.addComponent(Skeleton);
  const parent = node.addComponent(Parent);
  parent.objectIds = objectIds;
  // Two ids give "Upgrade1", "NormalIdle1", "Upgrade2" and "NormalIdle2", the names that the
  // parent builds from a prefix and the position of the id, counted from 1.
  const levels = objectIds.flatMap((_id, i) => [`Upgrade${i + 1}`, `NormalIdle${i + 1}`]);
  const animations = new Map(
    ['UnbuildIdle', ...levels].map((name) => [name, { name, duration: seconds ?? 1, events: [] }]),
  );
  // Without data the parent rejects an upgrade with a PromiseError. Some tests leave out the
  // duration to get exactly that failure.
  if (seconds !== undefined) skeleton.data = new SpineData('figure', animations, [], undefined);
  return parent;
}

// The order of the built ids must not matter: "c" is stage 3 and "a" is stage 1, so the maximum
// selects "NormalIdle3".
it.each([
  [['b'], 'NormalIdle2'],
  [['c', 'a'], 'NormalIdle3'],
])('furniture shows the highest stage that is built: %j', (built, animation) => {
  const parent = figure(['a', 'b', 'c'], 1);
  parent.playIdleAnimation(built);
  expect(parent.spine.animation).toBe(animation);
});

it('shows the first frame of the build, without the outline, before the cloud disappears', async () => {
  const parent = figure(['a', 'b'], 1);
  const room = new Room();
  const poses: unknown[] = [];
  const see = () => poses.push(parent.spine.poses);
  room.notifier = {
    objectUpgradeAnimationDidStart: async () => {
      // The pose is recorded half a second after the callback starts. Time 0 proves that the build
      // is still held at its first frame, and the single entry with weight 1 proves that nothing
      // of "NormalIdle1" is blended in.
      await stage.seconds(0.5);
      see();
    },
  };
  room.objects.push(parent);
  parent.playIdleAnimation(['a']);
  const built = room.playBuildAnimationWithId('b');
  // Long enough for the half second in the callback plus the build animation of one second.
  await stage.seconds(2);
  await built;
  expect(poses).toEqual([[{ animation: 'Upgrade2', time: 0, weight: 1 }]]);
  expect(parent.spine.animation).toBe('NormalIdle2');
});

it('plays the build animation once, then shows the new stage', async () => {
  const parent = figure(['a', 'b', 'c'], 1);
  let ended = false;
  void parent.playUpgradeAnimation('b').then(() => {
    ended = true;
  });
  await stage.seconds(0.5);
  expect([parent.spine.animation, ended]).toEqual(['Upgrade2', false]);
  // 1.5 seconds in total, so the build of one second has ended. The idle animation already counts
  // as current, although its crossfade of 2 seconds is still running.
  await stage.seconds(1);
  expect([parent.spine.animation, ended]).toEqual(['NormalIdle2', true]);
  await expect(parent.playUpgradeAnimation('x')).rejects.toThrow('Room object is not child of this parent');
  await expect(figure(['a']).playUpgradeAnimation('a')).rejects.toThrow('Room object spine data is null');
});

it.each([
  ['together, then the others', 1, ['Upgrade1', 'Upgrade1', ''], ['NormalIdle1', 'NormalIdle1', 'Upgrade1']],
  ['and continues immediately if one of them fails', undefined, ['Upgrade1', '', 'Upgrade1'], undefined],
])('a build with several pieces of furniture animates the first ones %s', async (_how, second, early, late) => {
  const figures = [figure(['a'], 1), figure(['a'], second), figure(['a'], 1)];
  const builder = new Node('builder').addComponent(RoomMultipleObjectBuilder);
  builder.objectIds = ['a'];
  // The first two pieces share priority 0 and the third has 2. Normally the third starts once the
  // first two end after 1 second, which the check at 1.2 seconds sees. If the second has no data,
  // the third must already play at 0.5 seconds.
  builder.objects = figures.map((object, i) => ({ object, priority: i < 2 ? 0 : 2 }));
  const names = () => figures.map(({ spine }) => spine.animation);
  void builder.playUpgradeAnimation('a');
  await stage.seconds(0.5);
  expect(names()).toEqual(early);
  await stage.seconds(0.7);
  if (late) expect(names()).toEqual(late);
});

describe('the next puzzle of a room', () => {
  const { UNSOLVED, ERROR, SOLVED } = RoomPuzzleStep;

  // Puzzle ids count from 1. A puzzle with an error is offered again with its progress, a solved
  // one leads to the next id, and undefined means that none is left. In the last "sofa" row even a
  // puzzle that was already tried is skipped, and the next one starts as unsolved.
  it.each([
    [3, undefined, undefined, { id: 1, step: UNSOLVED }],
    [3, 0, RoomPuzzleStep.UNKNOWN, { id: 1, step: UNSOLVED }],
    [3, 2, ERROR, { id: 2, step: ERROR }],
    [3, 2, SOLVED, { id: 3, step: UNSOLVED }],
    [2, 2, SOLVED, undefined],
    // The third puzzle is skipped if the sofa is built.
    [4, 2, SOLVED, { id: 4, step: UNSOLVED }, 'sofa'],
    [4, 3, ERROR, { id: 4, step: UNSOLVED }, 'sofa'],
    [0, undefined, undefined, undefined],
  ])('with %i puzzles, after puzzle %s with progress %s', (count, puzzleId, step, expected, built = '') => {
    const editor = new Node('room').addComponent(RoomEditor);
    const answers = { fineItem: {}, failItem: {} };
    editor.puzzleChoices = Array.from({ length: count }, (_, i) => ({ ...answers, skipObject: i === 2 ? 'sofa' : '' }));
    const next = editor.findNextPuzzleChoice(puzzleId, step, (id) => id === built);
    // Keeps undefined as it is, so that the rows without a next puzzle can be compared too.
    expect(next && { id: next.id, step: next.step }).toEqual(expected);
  });
});

it('a scaffold disappears after the last build, and stays hidden when the room is shown again', async () => {
  const scaffold = figure(['a', 'b'], 1, ActRoomObjectParent) as ActRoomObjectParent;
  scaffold.hideWhenBuildComplete = true;
  const seen: boolean[] = [];
  for (const id of ['a', 'b']) {
    const built = scaffold.playUpgradeAnimation(id);
    await stage.seconds(1.1);
    await built;
    seen.push(scaffold.node.active);
  }
  // Stands for showing the room again, which makes the node active. The scaffold must then hide
  // itself based on the built ids alone.
  scaffold.node.active = true;
  // "b" is the last stage, but on its own it does not complete the furniture. The scaffold hides
  // only when both ids are built, in whatever order they are listed.
  for (const built of [['b'], ['b', 'a']]) {
    scaffold.playIdleAnimation(built);
    seen.push(scaffold.node.active);
  }
  expect(seen).toEqual([true, false, true, false]);
});
