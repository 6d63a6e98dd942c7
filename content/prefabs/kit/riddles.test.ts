import { expect, it } from 'vitest';
import { riddlesOf } from './riddles';

it('shows solved puzzles as repaired when the player returns in the middle of the series', () => {
  const { puzzleChoices } = riddlesOf(1060001).editor;
  const [, second = expect.fail('One riddle alone')] = puzzleChoices;
  const scenes = [second.initAnimations, second.failItem.idleAnimations, second.fineItem.idleAnimations];
  expect(scenes.map((scene) => scene.map(({ file, name }) => `${file} ${name}`))).toEqual([
    ['puzzle1 Fine', 'puzzle2 Trouble'],
    ['puzzle1 Fine', 'puzzle2 Oops'],
    ['puzzle1 Fine', 'puzzle2 Fine'],
  ]);
});
