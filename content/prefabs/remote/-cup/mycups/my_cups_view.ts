import { BlockInput } from '#engine/components/BlockInput';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { SafeArea } from '#engine/components/SafeArea';
import { ScrollView } from '#engine/components/ScrollView';
import { AlignMode, Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { closeButton } from '../../../kit/buttons';
import { toast } from '../../../kit/marks';
import { ribbon } from '../../../kit/panels';
import { sprite } from '../../../kit/picture';
import { actor } from '../../../kit/stage';
import { screen } from '../../../kit/view';

const FULL_SCREEN_SIZE = [2400, 2800] as const;
const always = AlignMode.Always;
const friend = node(
  'cat_layer',
  { size: [690, 250] },
  [],
  [actor('cat', 'remote/tasknpcspine-j/NPC5', { plays: 'NormalIdle1', at: [0, -110] })],
);
const content = node(
  'conte',
  { anchor: [0.5, 1], at: [0, 667], size: [690, 2600] },
  [part(Layout, { type: LayoutType.Vertical, resizeMode: ResizeMode.Container, padding: { top: 190, bottom: 20 } })],
  [friend],
);

/** The cabinet for the won trophies. They fill the shelves from the bottom. */
export default screen(
  'my_cups_view',
  {
    options: {
      hideWhenClickMask: false,
      viewLayer: ViewLayer.Popup,
      viewAnimation: ViewAnimation.Default,
      destroyWhenClose: true,
    },
    assets: { prefabs: [asset('prefab', 'remote/-cup/mycups/cups_item')] },
  },
  [
    node('wall', { size: FULL_SCREEN_SIZE }, [
      sprite('white', { size: FULL_SCREEN_SIZE }, { tint: 0x9a5f42 }),
      part(BlockInput),
    ]),
    node(
      'scroll',
      { size: [750, 1334] },
      [
        part(ScrollView, { content, horizontal: false, vertical: true }),
        part(Widget, { top: 0, bottom: 0, left: 0, right: 0, mode: always }),
      ],
      [
        node(
          'view',
          { size: [750, 1334] },
          [part(Widget, { top: 0, bottom: 0, left: 0, right: 0, mode: always })],
          [content],
        ),
      ],
    ),
    toast('tips_txt', '上面的位置，留给新的奖杯', { at: [0, 300], active: false }),
    node(
      'safe_area',
      { size: [750, 1334] },
      [part(SafeArea)],
      [
        node(
          'header',
          { at: [0, 667], size: [750, 0] },
          [part(Widget, { top: 0, horizontalCenter: 0 })],
          [
            node('title', { at: [0, -84] }, [], [ribbon('words', '我的奖杯', { width: 420 })]),
            closeButton({ at: [312, -84] }),
          ],
        ),
      ],
    ),
  ],
);
