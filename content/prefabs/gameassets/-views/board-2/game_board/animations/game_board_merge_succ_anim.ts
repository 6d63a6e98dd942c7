import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, fade, faded, move, swarm } from '../../../../../kit/clips';

const sparks = swarm('spark', { count: 8, from: 24, to: 78, size: 1.1, tints: [color.white, color.gold3], time: 0.55 });
const tracks = [
  move('glow', 'scale', [0, 0.5, 'quadOut'], [0.25, 1.5]),
  fade('glow', [0, 220, 'quadIn'], [0.45, 0]),
  move('ring', 'scale', [0, 0.35, 'quadOut'], [0.4, 1.5]),
  fade('ring', [0, 255, 'quadIn'], [0.4, 0]),
  ...sparks.tracks,
];

/** Light and sparks where two items have merged. */
export default node(
  'game_board_merge_succ_anim',
  {},
  [clipPlayer([clip('merged', 0.6, tracks)])],
  [faded('glow', 'glow', {}, color.gold3), faded('ring', 'ring', {}, color.gold3), ...sparks.nodes],
);
