import { MatSortTypeDropItem } from '#cards/wish/mats/MatSortTypeDropItem';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { press } from '../../../../../kit/buttons';
import { picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

/** A way to sort the spare cards. The arrow shows the direction. */
export default node(
  'sort_item',
  { size: [240, 88] },
  [press(), part(MatSortTypeDropItem)],
  [
    text('descLabel', '数量', { ...type.name, size: 26, align: 'left', at: [-96, 0], width: 130 }),
    picture('helpArrow', 'sign-next', { at: [82, 0], size: [44, 44], angle: 90, active: false }, { tint: color.wood5 }),
    picture('line', 'line', { at: [0, -43], size: [220, 3] }, { tint: color.milk3 }),
  ],
);
