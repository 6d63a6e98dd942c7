import { node } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { artOf } from '../../../../kit/art';
import { press } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { icon, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const board = artOf('gameassets/-views/board-2/textures/board_textures');
const SIZE = [104, 104] as const;

const children = [
  icon('icon', 86, { at: [0, -4] }),
  picture('lock', 'lock', { at: [0, -4], size: [52, 52], active: false }),
  picture('level', 'lv', { at: [0, 49] }, {}, [
    text('level_label', '1', { ...type.number, size: fontSize.least, color: color.white, live: true, at: [0, 1] }),
  ]),
  picture('produce', 'mark-bolt', { at: [36, -34], active: false }),
  board.picture('produce_fire', 'power_28_1', { at: [36, -34], active: false }),
  picture('arrow', 'sign-next', { at: [67, 0], size: [30, 30], active: false }, { tint: color.wood5 }),
];

/** The cell of an item in the windows that explain item lines and producers. */
export default node(
  'merge_line_item_container',
  { size: SIZE },
  [sprite('want', { size: SIZE }, { changes: true }), press(), lookUp(children)],
  children,
);
