// The window in which a box opens and its rewards appear. It also shows a cat.
import { BlockInput } from '#engine/components/BlockInput';
import { Button } from '#engine/components/Button';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, dimOpacity } from '#framework/constants/style';
import { sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;
const FEET_Y = 60;
const LIST_SIZE = [750, 600] as const;
const HINT_PLACE = { at: [0, -600], size: [250, 60] } as const;

const figure = (name: string, place: NodeProps): NodeDraft => node(name, place, [part(Skeleton), part(Opacity)]);
const container = node('item_container', { anchor: [0.5, 1], size: LIST_SIZE });

export default screen(
  'reward_view',
  {
    options: {
      viewLayer: ViewLayer.Popup,
      viewAnimation: ViewAnimation.Default,
      maskOpacity: 0,
      hideWhenClickMask: false,
    },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/reward-2/prefab/reward_item')] },
  },
  [
    node(
      'bg',
      {},
      [part(Opacity)],
      [
        node('dim', FULL_SCREEN, [
          sprite('white', FULL_SCREEN, { tint: color.dim }),
          part(Opacity, { opacity: dimOpacity.popup }),
        ]),
      ],
    ),
    figure('bg_spine', { at: [0, FEET_Y + 140] }),
    figure('cat_spine', { at: [0, FEET_Y] }),
    figure('box_spine', { at: [0, FEET_Y] }),
    node('click_btn', FULL_SCREEN, [part(Button)]),
    node(
      'reward_node',
      { anchor: [0.5, 1], at: [0, FEET_Y], size: LIST_SIZE },
      [
        part(ScrollView, { content: container, horizontal: false, vertical: true }, true),
        part(BlockInput, {}, true),
        part(Opacity),
      ],
      [node('view', { anchor: [0.5, 1], size: LIST_SIZE }, [part(StencilMask, {}, true)], [container])],
    ),
    node(
      'hint',
      HINT_PLACE,
      [sprite('chip', HINT_PLACE), part(Opacity, { opacity: 0, together: true }), part(Widget, { bottom: 44 })],
      [text('hint_label', '点一下收进口袋', type.dim)],
    ),
  ],
);
