import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { button } from '../../../kit/buttons';
import { icon } from '../../../kit/picture';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

export default dialog(
  'custom_box_desc_view',
  {
    title: '里面有什么',
    height: 520,
    closes: false,
    options: { viewLayer: ViewLayer.Popup },
  },
  [
    icon('icon', 170, { at: [0, 90] }),
    text('title', '礼盒', { ...type.heading, at: [0, -30] }),
    text('hint', '三样里挑一样，订单要的先摆出来', { ...type.body, at: [0, -84] }),
    button('no_btn', '知道啦', { width: 260, at: [0, -180] }),
  ],
);
