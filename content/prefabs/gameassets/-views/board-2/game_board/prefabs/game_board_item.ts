import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { CELL_SIZE, ITEM_POSITION, lookUp } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';

const layer = (name: string) => node(name, { size: CELL_SIZE }, [part(Sprite)]);

const children = [
  picture('shadow', 'shade', { at: [0, -44], size: [92, 40], active: false }),
  node(
    'content',
    { size: CELL_SIZE },
    [],
    [
      node('sprite', { at: ITEM_POSITION, size: CELL_SIZE }, [part(Sprite)]),
      node(
        'custombox',
        { at: ITEM_POSITION, size: CELL_SIZE, active: false },
        [],
        [layer('body'), layer('cover'), layer('particle')],
      ),
    ],
  ),
  picture('ring', 'ring', { active: false }, { tint: color.gold3 }),
];

/** The view of an item on a merge board, for example in its cell, in a bubble, or while it is dragged. */
export default node('game_board_item', { size: CELL_SIZE }, [lookUp(children)], children);
