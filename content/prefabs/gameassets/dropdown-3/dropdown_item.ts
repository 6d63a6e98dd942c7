import { node, part } from '#engine/prefab/builder';
import { QXDropDownItem } from '#framework/widgets/QXDropDownItem';
import { SelectNode } from '#framework/widgets/SelectNode';
import { press } from '../../kit/buttons';
import { picture } from '../../kit/picture';
import { text, type } from '../../kit/text';

const chosen = picture('selected', 'check', { at: [104, 0] });

export default node(
  'dropdown_item',
  { size: [260, 88] },
  [press(), part(QXDropDownItem), part(SelectNode, { mSelected: chosen })],
  [text('label', '', { ...type.body, align: 'left', at: [-108, 0], width: 190 }), chosen],
);
