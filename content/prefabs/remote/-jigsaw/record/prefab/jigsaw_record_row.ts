import { node } from '#engine/prefab/builder';
import { button } from '../../../../kit/buttons';
import { icon, picture, sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const SIZE = [560, 104] as const;

/** A row in the list of sent or received jigsaw pieces. */
export default node(
  'jigsaw_record_row',
  { size: SIZE },
  [sprite('card', { size: SIZE })],
  [
    picture('cell_light', 'card-ready', { size: SIZE, active: false }),
    icon('jigsaw_icon', 84, { at: [-222, 3] }),
    text('name', '糯米', { ...type.player, align: 'left', at: [-160, 20], width: 280 }),
    text('level', '等级:12', { ...type.body, size: 24, align: 'left', at: [-160, -20], width: 280 }),
    text('send_prompt', '还没有人领走', { ...type.body, align: 'left', at: [-160, 2], width: 220 }),
    button('send_btn', '再送', { size: 'S', at: [192, 2] }),
  ],
);
