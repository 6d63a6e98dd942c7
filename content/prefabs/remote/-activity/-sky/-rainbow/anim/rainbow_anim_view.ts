import { node } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { skyFigure } from '../../../../../kit/sky';
import { screen } from '../../../../../kit/view';

/** The animation of a rainbow at the race's cell in the order bar. */
export default screen(
  'rainbow_anim_view',
  {
    options: { viewAnimation: ViewAnimation.Default, maskOpacity: 0, hideWhenClickMask: false, destroyWhenClose: true },
  },
  [node('rainbow', {}, [], [skyFigure('rainbow_spine', 'common/spine/rainbow', '')])],
);
