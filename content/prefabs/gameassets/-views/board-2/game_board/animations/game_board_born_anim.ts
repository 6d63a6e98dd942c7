import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move, swarm } from '../../../../../kit/clips';

const dust = swarm('dust', {
  picture: 'disc',
  count: 6,
  from: 26,
  to: 54,
  size: 0.22,
  tints: [color.milk4],
  time: 0.35,
});
const tracks = [
  move('ring', 'scale', [0, 0.5, 'quadOut'], [0.3, 1.25]),
  fade('ring', [0, 200, 'quadIn'], [0.3, 0]),
  ...dust.tracks,
];

/** A short flash, such as when an item lands in its cell. */
export default node(
  'game_board_born_anim',
  {},
  [clipPlayer([clip('born', 0.4, tracks)])],
  [faded('ring', 'ring', { scale: 0 }, color.milk4), ...dust.nodes],
);
