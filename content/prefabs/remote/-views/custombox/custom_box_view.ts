import { BlockInput } from '#engine/components/BlockInput';
import { componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { button, press, touch } from '../../../kit/buttons';
import { tag } from '../../../kit/marks';
import { icon, picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const CARD_SIZE = [172, 216] as const;

const card = (index: number): NodeDraft => {
  const selected = picture('selected', 'card-ready', { size: [188, 232], active: false });
  return node(
    `choice_${index}`,
    { ...touch, at: [(index - 1) * 190, 30], size: CARD_SIZE },
    [press(), part(SelectNode, { mSelected: selected })],
    [
      selected,
      node(
        'back',
        {},
        [],
        [picture('paper', 'card', { size: CARD_SIZE }, { tint: color.gold3 }), icon('gift', 108, {}, 'gift')],
      ),
      node(
        'show',
        { active: false },
        [],
        [
          picture('paper', 'card', { size: CARD_SIZE }),
          icon('item', 132),
          tag('wanted', '订单要', { color: 'mint', at: [0, CARD_SIZE[1] / 2 - 4] }),
        ],
      ),
    ],
  );
};

const cards = [0, 1, 2].map(card);
const group = node(
  'Layout',
  { at: [0, 6], size: [560, 232] },
  [part(SelectGroup, { mSelectNodes: cards.map((each) => componentOf(each, SelectNode)), mSelectedIndex: -1 })],
  cards,
);

export default dialog(
  'custom_box_view',
  {
    title: '礼盒',
    height: 560,
    closes: false,
    options: { viewLayer: ViewLayer.Popup, hideWhenClickMask: false },
  },
  [
    text('hint', '三样里挑一样', { ...type.body, at: [0, 186] }),
    group,
    node('mask', { size: [750, 600] }, [part(BlockInput)]),
    button('no_btn', '先不挑', { color: 'blue', width: 220, at: [-130, -190] }),
    button('ok_btn', '就要它', { width: 220, at: [130, -190], active: false }),
  ],
);
