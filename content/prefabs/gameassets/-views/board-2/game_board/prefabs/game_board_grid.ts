import { node } from '#engine/prefab/builder';
import { boardSprite, CELL } from '../../../../../kit/cells';

/** The tile of a cell. */
export default node('game_board_grid', { size: CELL }, [boardSprite('grid_white', { size: CELL })]);
