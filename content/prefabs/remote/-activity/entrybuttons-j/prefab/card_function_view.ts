import { AlignMode, Widget } from '#engine/components/Widget';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { inSafeArea } from '../../../../kit/cardScreens';
import { type Entrance, entranceList } from '../../../../kit/entrances';
import { screen } from '../../../../kit/view';

const GAP = 4;

/** Returns two columns of entrances. `left` and `right` are example data. */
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

/** The layer with the entrances in front of the album page. It does not block touches between the columns. */
export default screen(
  'card_function_view',
  { options: { showMask: false, hideWhenClickMask: false, viewLayer: ViewLayer.Root } },
  functionParts(),
);
