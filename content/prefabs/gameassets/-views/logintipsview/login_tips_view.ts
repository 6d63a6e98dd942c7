import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { press } from '../../../kit/buttons';
import { NOTICE_HEIGHT, notice } from '../../../kit/notice';
import { dialog } from '../../../kit/view';

export default dialog(
  'login_tips_view',
  { title: '提示', height: NOTICE_HEIGHT, options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false } },
  notice('head/bear', { button: ['btn', '再试一次'] }, [press()]),
);
