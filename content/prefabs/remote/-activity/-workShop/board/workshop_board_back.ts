import { node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { boardSprite } from '../../../../kit/cells';
import { clip, clipPlayer, move } from '../../../../kit/clips';

const SIZE = [150, 150] as const;
const turn = clip('turn', 8, [move('rays', 'angle', [0, 0], [8, -360])], true);

/** Light behind a producer whose stock currently doesn't decrease when it drops an item. */
export default node(
  'workshop_board_back',
  {},
  [clipPlayer([turn], true)],
  [node('rays', { size: SIZE }, [boardSprite('shine', { size: SIZE }, { color: color.gold3 })])],
);
