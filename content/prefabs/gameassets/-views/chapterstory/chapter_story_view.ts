// The page that plays the story at the start of a chapter, between two transitions.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Watched } from '#engine/components/Watched';
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { sprite } from '../../../kit/picture';
import { screen } from '../../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;

export default screen(
  'chapter_story_view',
  { options: { showMask: false, hideWhenClickMask: false, destroyWhenClose: true, viewLayer: ViewLayer.Content } },
  [
    node('story_container', { size: [750, 1334] }, [
      part(Widget, { left: 0, right: 0, top: 0, bottom: 0 }),
      part(Watched),
      part(BlockInput),
    ]),
    node('fade_mask', { ...FULL_SCREEN, active: false }, [
      sprite('white', FULL_SCREEN, { tint: color.dim }),
      part(Opacity),
    ]),
  ],
);
