import { Opacity } from '#engine/components/Opacity';
import { node, part } from '#engine/prefab/builder';
import { boardSprite, CELL_SIZE } from '../../../../../../kit/cells';
import { clip, clipPlayer, fade, move, swarm } from '../../../../../../kit/clips';

const wood = [0xf8d7a8, 0xedbe86, 0xffa08c];
const bits = swarm('bit', {
  picture: 'paper',
  count: 10,
  from: 20,
  to: 78,
  size: 1.1,
  tints: wood,
  time: 0.6,
  fall: 30,
  turn: 240,
});
const tracks = [
  move('box', 'scale', [0, 1, 'quadOut'], [0.09, 0.92, 'quadOut'], [0.28, 1.2]),
  fade('box', [0, 255], [0.09, 255, 'quadIn'], [0.28, 0]),
  ...bits.tracks,
];

/** The animation of a box that opens on the main board. */
export default node(
  'game_board_status_change_anim',
  {},
  [clipPlayer([clip('reveal', 0.65, tracks)])],
  [node('box', { size: CELL_SIZE }, [boardSprite('invisible', { size: CELL_SIZE }), part(Opacity)]), ...bits.nodes],
);
