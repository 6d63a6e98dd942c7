import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move, swarm } from '../../../../../kit/clips';

const sparks = swarm('spark', { count: 8, from: 20, to: 66, tints: [color.white, 0x84d6ff], at: 0.45, time: 0.5 });
const tracks = [
  move('clock', 'scale', [0, 0.3, 'backOut'], [0.2, 1], [0.5, 1, 'quadIn'], [0.65, 0.2]),
  move('clock', 'angle', [0, 20, 'quadInOut'], [0.5, -360]),
  fade('clock', [0, 255], [0.5, 255], [0.65, 0]),
  ...sparks.tracks,
];

/** Shown when the waiting time of a producer is shortened or skipped. */
export default node(
  'game_board_speed_up_anim',
  {},
  [clipPlayer([clip('speed_up', 1, tracks)])],
  [faded('clock', 'clock', { size: [64, 64] }), ...sparks.nodes],
);
