// Asks whether to use a ticket instead of watching a video.
import { color } from '#framework/constants/style';
import { button } from '../../kit/buttons';
import { hollow } from '../../kit/panels';
import { icon, inline, picture } from '../../kit/picture';
import { within } from '../../kit/place';
import { text, type } from '../../kit/text';
import { dialog } from '../../kit/view';

const HEIGHT = 560;
const at = within(630, HEIGHT);

export default dialog('video_res_view', { title: '广告跳过', height: HEIGHT, options: { showMask: true } }, [
  hollow('ground', { at: at(315, 210), size: [460, 220] }, [
    picture('shine', 'glow', { at: [0, 30], size: [300, 240] }, { tint: color.gold3 }),
    icon('ticket', 128, { at: [0, 34] }, 'icon_ad'),
    inline('owned', 6, { at: [0, -70] }, [
      text('owned_label', '拥有', { ...type.body, size: 28 }),
      icon('owned_icon', 44, {}, 'icon_ad'),
      text('count', '：3', { ...type.name, size: 28 }),
    ]),
  ]),
  text('question', '是否使用免广告券跳过广告？', { ...type.body, size: 28, at: at(315, 366), width: 534 }),
  button('no_btn', '观看广告', { color: 'blue', width: 244, icon: 'icon_video', at: at(182, 460) }),
  button('yes_btn', '直接使用', { width: 244, at: at(448, 460) }),
]);
