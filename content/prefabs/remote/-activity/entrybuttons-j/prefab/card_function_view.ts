import { AlignMode, Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/FrameworkDefine';
import { inSafeArea } from '../../../../kit/cardScreens';
import { type Entrance, entranceList } from '../../../../kit/entrances';
import { screen } from '../../../../kit/view';

/** Distance between entrances. Four of them fit above the album. */
const GAP = 4;

/** Two columns of entrances beside the record player. Code fills them. */
export const functionParts = (
  left: readonly Entrance[] = [],
  right: readonly Entrance[] = [],
): readonly NodeDraft[] => [
  inSafeArea([
    node(
      'container$Widget',
      { size: [750, 1334] },
      [part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always })],
      [
        entranceList('left_btn_list$Widget', {}, left, left.length, { left: 4, top: 94 }, GAP),
        entranceList('right_btn_list', {}, right, right.length, { right: 4, top: 94 }, GAP),
      ],
    ),
  ]),
];

/** The layer with the entrances above the album page. It does not block touches between the columns. */
export default screen(
  'card_function_view',
  { options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Root } },
  functionParts(),
);
