import { node } from '#engine/prefab/builder';
import { progressBar } from '../../../../../kit/bars';
import { CELL_SIZE, lookUp } from '../../../../../kit/cells';

const children = [
  progressBar('progress_bar', { width: 82, height: 22, at: [0, -37], label: '3/15', labelName: 'progress_text' }),
];

/** A progress bar with the number of fireflies in a lantern. */
export default node('game_board_firefly_progress', { size: CELL_SIZE }, [lookUp(children)], children);
