import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { CELL, lookUp, ON_TILE } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';

const layer = (name: string) => node(name, { size: CELL }, [part(Sprite)]);

const children = [
  picture('shadow', 'shade', { at: [0, -44], size: [92, 40], active: false }),
  node(
    'content',
    { size: CELL },
    [],
    [
      node('sprite', { at: ON_TILE, size: CELL }, [part(Sprite)]),
      node(
        'custombox',
        { at: ON_TILE, size: CELL, active: false },
        [],
        [layer('body'), layer('cover'), layer('particle')],
      ),
    ],
  ),
  picture('ring', 'ring', { active: false }, { tint: color.gold3 }),
];

/** An item as it lies on its cell, is dragged and flies. */
export default node('game_board_item', { size: CELL }, [lookUp(children)], children);
