import { node } from '#engine/prefab/builder';
import { clip, clipPlayer, move } from '../../../../../kit/clips';
import { picture } from '../../../../../kit/picture';

const arrive = clip('select', 0.24, [move('pulse/frame', 'scale', [0, 1.3, 'backOut'], [0.24, 1])]);
const breathe = clip(
  'breathe',
  1.2,
  [move('', 'scale', [0, 1, 'sineInOut'], [0.6, 1.03, 'sineInOut'], [1.2, 1])],
  true,
);

/** The frame around the selected board cell. */
export default node(
  'game_board_selected_anim',
  {},
  [clipPlayer([arrive])],
  [node('pulse', {}, [clipPlayer([breathe], true)], [picture('frame', 'select', {})])],
);
