import { node } from '#engine/prefab/builder';
import { press } from '../../../kit/buttons';
import { mainIcon } from '../../../kit/main';
import { onCorner, redDot } from '../../../kit/marks';
import { icon, inline, picture, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { viewParts } from '../../../kit/view';

const CELL_SIDE = 96;

const button = node(
  'click_btn',
  { size: [CELL_SIDE, CELL_SIDE] },
  [sprite('card', { size: [CELL_SIDE, CELL_SIDE] }), press()],
  [
    picture('to_cup', 'trophy', { at: [0, 14], size: [58, 58], active: false }),
    mainIcon('to_main', 64, 'icon_board', { at: [0, 14] }),
    inline('power', 2, { at: [0, -30] }, [
      icon('power_icon', 26, {}, 'res_1'),
      text('power_count', '100', { ...type.number, size: 22, live: true }),
    ]),
    redDot('main_tip', { ...onCorner(CELL_SIDE, CELL_SIDE), active: false }),
  ],
);

/** The button in the order bar that leads to another board. It also shows the player's energy. */
export default node('change_board_view', { size: [CELL_SIDE, CELL_SIDE] }, viewParts([button]), [button]);
