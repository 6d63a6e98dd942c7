import { type NodeDraft, node } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { progressBar } from '../../../../../kit/bars';
import { boardPicture, CELL_SIZE, lookUp } from '../../../../../kit/cells';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

/** A progress bar that fills during a waiting time, at the lower edge of the cell. */
const clockBar = (name: string): NodeDraft =>
  node(
    name,
    { at: [0, -33], active: false },
    [],
    [
      picture('rim', 'chip', { at: [6, 0], size: [82, 25] }),
      progressBar(`${name}_anim`, { width: 148, height: 36, scale: 0.5, at: [6, 0] }),
      picture('clock', 'clock', { at: [-31, 1], size: [28, 28] }),
    ],
  );

const children = [
  picture('level', 'lv', { at: [-34, 34], active: false }, {}, [
    text('level_label', '1', { ...type.number, size: fontSize.least, color: color.white, live: true, at: [0, 1] }),
  ]),
  boardPicture('charged', 'power_1_1', { at: [29, -26], active: false }),
  clockBar('unlocking'),
  clockBar('cool_down'),
  picture('max', 'glint', { at: [30, 31], active: false }),
  picture('task_done', 'check', { at: [30, -27], active: false }),
];

/** Small symbols on an item, such as the level of a producer. */
export default node('game_board_prompt', { size: CELL_SIZE }, [lookUp(children)], children);
