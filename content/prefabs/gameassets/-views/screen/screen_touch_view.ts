import { ViewAnimation, ViewLayer } from '#framework/FrameworkDefine';
import { screen } from '../../../kit/view';

/** Nothing to see: its view listens to all touches. */
export default screen(
  'screen_touch_view',
  { options: { showMask: false, viewLayer: ViewLayer.Guide, viewAnimation: ViewAnimation.Default } },
  [],
);
