import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { press } from '../../../kit/buttons';
import { NOTICE_HEIGHT, notice } from '../../../kit/notice';
import { dialog } from '../../../kit/view';

export default dialog(
  'login_ban_prompt_view',
  {
    title: '提示',
    height: NOTICE_HEIGHT,
    closes: false,
    options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false },
  },
  notice('clock', {}, [press()]),
);
