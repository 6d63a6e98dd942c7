// A large character with a name and a line of text, for emotional moments of the story.
import { Button } from '#engine/components/Button';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { roundButton } from '../../../kit/buttons';
import { bubble } from '../../../kit/marks';
import { sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const PLATE_PLACE = { size: [168, 72], at: [-228, 96] } as const;
const next = roundButton('next_btn', 'sign-next', { color: 'green' });
const panel = bubble('dialog', { width: 702, height: 190 }, [
  node(
    'plate',
    PLATE_PLACE,
    [sprite('tag', PLATE_PLACE), part(Widget, { left: 39 })],
    [node('name', { at: [0, 5], scale: 0.8 }, [part(Sprite, { sizeMode: SpriteSize.Raw })])],
  ),
  text('content', '', { ...type.heading, size: 34, color: color.ink9, at: [-20, 4], width: 570 }, [
    part(i18nLabel, { i18nKey: 'novice_story_3' }),
  ]),
]);

export default screen(
  'npc_drawing_view',
  {
    options: {
      viewLayer: ViewLayer.Top,
      viewAnimation: ViewAnimation.Default,
      hideWhenClickMask: false,
      destroyWhenClose: true,
    },
  },
  [
    node('npc', { at: [0, 60], scale: 1.25 }, [part(Skeleton), part(SpineExtender)]),
    node(
      panel.data.name,
      panel.data,
      [...panel.parts, part(Opacity, { together: true }), part(Widget, { left: 24, right: 24, bottom: 250 })],
      panel.children,
    ),
    text('caption', '点击继续', { ...type.dim, at: [0, 0] }, [part(Widget, { horizontalCenter: 0, bottom: 180 })]),
    node('big_next_btn', { size: [2400, 3200] }, [part(Button)]),
    node(next.data.name, next.data, [...next.parts, part(Widget, { right: 44, bottom: 264 })], next.children),
  ],
);
