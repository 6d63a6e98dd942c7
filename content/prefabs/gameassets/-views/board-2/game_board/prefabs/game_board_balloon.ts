import { node } from '#engine/prefab/builder';
import { boardSprite, CELL_SIZE, lookUp } from '../../../../../kit/cells';
import { markLife } from '../../../../../kit/eventMarks';
import { picture } from '../../../../../kit/picture';

const children = [
  node(
    'container',
    { at: [25, 22], active: false },
    [],
    [
      node('balloon', { size: [43, 52] }, [boardSprite('balloon', { size: [43, 52] })]),
      picture('light', 'glow', { size: [120, 120], active: false }),
    ],
  ),
  markLife(),
];

/** The balloon that a live event puts on an item. For a naughty balloon, only its remaining time. */
export default node('game_board_balloon', { size: CELL_SIZE }, [lookUp(children)], children);
