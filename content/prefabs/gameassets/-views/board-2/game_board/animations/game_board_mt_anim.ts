import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { clip, clipPlayer, swarm } from '../../../../../kit/clips';

const sparks = swarm('spark', { count: 5, from: 20, to: 52, size: 0.7, tints: [color.white, color.gold3], time: 0.6 });

/** The sparkle on a producer that can drop items now and needs energy for them. */
export default node(
  'game_board_mt_anim',
  { at: [0, 0] },
  [clipPlayer([clip('ready', 0.7, sparks.tracks)], true)],
  sparks.nodes,
);
