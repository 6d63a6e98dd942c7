import { asset } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { screen } from '../../../kit/view';

/** Lights that move from all parts of the board to the producer that lights up. */
export default screen(
  'firefly_event_anim_view',
  {
    options: { viewAnimation: ViewAnimation.Default, showMask: false, hideWhenClickMask: false },
    assets: { prefabs: [asset('prefab', 'remote/-firefly/event/firefly_event_star')] },
  },
  [],
);
