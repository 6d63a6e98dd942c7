import { node } from '#engine/prefab/builder';

import { boardSprite, lookUp } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';

const GOLD_COLOR = 0xffc032;

const children = [
  node(
    'scale',
    { scale: 0 },
    [],
    [
      node('shine', { size: [58, 58] }, [boardSprite('shine', { size: [58, 58] }, { color: GOLD_COLOR })]),
      picture('halo', 'ring', { size: [76, 76] }, { tint: GOLD_COLOR }),
    ],
  ),
];

/** The light on the cell where the dragged item would merge, or on the warehouse where it would be stored. */
export default node('game_board_merge_prompt_anim', {}, [lookUp(children)], children);
