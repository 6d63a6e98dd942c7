// A conversation at the lower edge of the screen.
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Widget } from '#engine/components/Widget';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color, dimOpacity } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXButton } from '#framework/widgets/QXButton';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { roundButton } from '../../../../kit/buttons';
import { bubble } from '../../../../kit/marks';
import { sprite } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { screen } from '../../../../kit/view';

const PANEL_SIZE = [702, 180] as const;
const BOTTOM_DISTANCE = 130;
const plate = { size: [132, 56], at: [-190, PANEL_SIZE[1] / 2 + 4] } as const;

const panel = bubble('dialog', { width: PANEL_SIZE[0], height: PANEL_SIZE[1] }, [
  text(
    'content',
    '',
    {
      ...type.body,
      size: 32,
      align: 'left',
      wraps: true,
      width: 560,
      color: color.ink9,
      anchor: [0, 0.5],
      at: [-306, 0],
    },
    [part(i18nLabel), part(Widget, { left: 44 })],
  ),
]);

const next = roundButton('next_btn', 'sign-next', { color: 'green' });

export default screen(
  'npc_dialog_view',
  { options: { viewLayer: ViewLayer.Top, maskOpacity: dimOpacity.room, hideWhenClickMask: false } },
  [
    node('npc', { size: [120, 0], scale: 1.5, active: false }, [
      part(Skeleton, { data: asset('spine', 'gameassets/tasknpcspine-4/NPC1') }),
      part(SpineExtender),
      part(Widget, { left: 85, bottom: BOTTOM_DISTANCE + 118 }),
    ]),
    node(
      panel.data.name,
      panel.data,
      [
        ...panel.parts,
        part(Opacity, { together: true }),
        part(Widget, { left: 24, right: 24, bottom: BOTTOM_DISTANCE }),
      ],
      panel.children,
    ),
    node(
      'name_bg',
      plate,
      [sprite('tag', plate), part(Widget, { left: 120, bottom: BOTTOM_DISTANCE + PANEL_SIZE[1] - 30 })],
      [text('name', '', { ...type.name, size: 26, on: 'coral', at: [0, 4], width: 108 }, [part(i18nLabel)])],
    ),
    node('big_next_btn', { size: [2400, 3200] }, [part(QXButton, { scaleR: 1 })]),
    node(
      next.data.name,
      next.data,
      [...next.parts, part(Widget, { right: 44, bottom: BOTTOM_DISTANCE + 50 })],
      next.children,
    ),
  ],
);
