import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move } from '../../../../../kit/clips';

const children = [
  faded('left', 'spark', { at: [32, 30], scale: 0 }, 0xffb128),
  faded('right', 'spark', { at: [-30, -20], scale: 0 }, color.gold3),
];
const twinkle = (path: string, at: number) => [
  move(path, 'scale', [at, 0, 'sineOut'], [at + 0.35, 0.9, 'sineIn'], [at + 0.7, 0]),
  move(path, 'angle', [at, -20], [at + 0.7, 30]),
  fade(path, [0, 255]),
];

/** The sparkle on a producer that can drop items now and needs no energy for them. */
export default node(
  'game_board_box_anim',
  {},
  [clipPlayer([clip('twinkle', 2.4, [...twinkle('left', 0.2), ...twinkle('right', 1.1)], true)], true)],
  children,
);
