// The page of the opening story, with a dark cover for the time between two scenes.
import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Watched } from '#engine/components/Watched';
import { Widget } from '#engine/components/Widget';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { sprite } from '../../../kit/picture';
import { actor } from '../../../kit/stage';
import { screen } from '../../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;
const filling = () => part(Widget, { left: 0, right: 0, top: 0, bottom: 0 });

export default screen(
  'story_view',
  { options: { showMask: false, hideWhenClickMask: false, destroyWhenClose: true, viewLayer: ViewLayer.Top } },
  [
    node('story_container', { size: [750, 1334] }, [filling(), part(Watched), part(BlockInput)]),
    node('mask', { ...FULL_SCREEN, active: false }, [part(BlockInput)]),
    actor('finger', 'gameassets/-views/story/spine/finger', { plays: 'click', active: false }),
    node('fade_mask', { ...FULL_SCREEN, active: false }, [
      sprite('white', FULL_SCREEN, { tint: color.dim }),
      part(Opacity, { opacity: 0 }),
      part(BlockInput),
    ]),
  ],
);
