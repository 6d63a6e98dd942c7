import { node } from '#engine/prefab/builder';
import { boardSprite, CELL_SIZE } from '../../../../../kit/cells';

export default node('game_board_grid', { size: CELL_SIZE }, [boardSprite('grid_white', { size: CELL_SIZE })]);
