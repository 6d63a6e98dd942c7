import { node } from '#engine/prefab/builder';
import { boardPicture, CELL_SIZE, lookUp } from '../../../../../kit/cells';

const children = [
  boardPicture('produce_status', 'produce_bg', { size: CELL_SIZE, active: false }),
  boardPicture('task_status', 'task_bg', { size: CELL_SIZE, active: false }),
];

/** The coloured area behind a producer, or behind an item that an order needs. */
export default node('game_board_status', { size: CELL_SIZE }, [lookUp(children)], children);
