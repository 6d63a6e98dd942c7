import { node } from '#engine/prefab/builder';
import { boardPicture, CELL_SIZE, lookUp } from '../../../../../kit/cells';

const children = [
  boardPicture('box', 'invisible', { size: CELL_SIZE, active: false }),
  boardPicture('vine', 'sealed', { size: CELL_SIZE, active: false }),
];

/** The cover of an item that cannot move yet, such as a box. */
export default node('game_board_cover', { size: CELL_SIZE }, [lookUp(children)], children);
