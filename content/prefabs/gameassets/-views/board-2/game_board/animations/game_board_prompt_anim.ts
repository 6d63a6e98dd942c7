import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move } from '../../../../../kit/clips';

const ping = (path: string, at: number) => [
  move(path, 'scale', [at, 0.6, 'quadOut'], [at + 0.5, 1.5]),
  fade(path, [0, 0], [at, 255, 'quadIn'], [at + 0.5, 0]),
];

/** Highlights a board cell, to draw the player's attention to its item. */
export default node(
  'game_board_prompt_anim',
  {},
  [clipPlayer([clip('prompt', 1, [...ping('first', 0), ...ping('second', 0.4)])])],
  [faded('first', 'ring', {}, color.mint5), faded('second', 'ring', {}, color.white)],
);
