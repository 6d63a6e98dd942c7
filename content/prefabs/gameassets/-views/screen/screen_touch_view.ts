import { ViewAnimation, ViewLayer } from '#framework/constants/FrameworkDefine';
import { screen } from '../../../kit/view';

/** An invisible view whose class watches all touches. */
export default screen(
  'screen_touch_view',
  { options: { showMask: false, viewLayer: ViewLayer.Guide, viewAnimation: ViewAnimation.Default } },
  [],
);
