import { node } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { boardSprite, lookUp } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';

const children = [
  node(
    'scale',
    { scale: 0 },
    [],
    [
      node('shine', { size: [58, 58] }, [boardSprite('shine', { size: [58, 58] }, { color: color.gold3 })]),
      picture('halo', 'ring', { size: [76, 76] }),
    ],
  ),
];

/** Here the dragged item would merge; the view makes it half as large again. */
export default node('game_board_merge_prompt_anim', {}, [lookUp(children)], children);
