import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, space } from '#framework/constants/style';
import { SetSwitch } from '#shell/settings/SetSwitch';
import { button, link, press, touch } from '../../../kit/buttons';
import { hollow, line } from '../../../kit/panels';
import { type Frame, icon, inline, picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const [WIDTH, HEIGHT] = [space.wide, 850];
const at = within(WIDTH, HEIGHT);

/** A setting with a switch. `shown` is its picture. */
function setting(name: string, label: string, shown: Frame, left: number, top: number): NodeDraft {
  const off = picture('close_show', 'switch-off');
  const on = picture('open_show', 'switch-on', { active: false });
  return hollow(`${name}_row`, { at: at(left, top), size: [300, 124] }, [
    icon('icon', 64, { at: [-76, 16] }, shown),
    text('label', label, { ...type.name, size: 24, at: [-76, -36] }),
    node(
      name,
      { ...touch, at: [50, 0], size: [104, 56] },
      [press(), part(SetSwitch, { close_show: off, open_show: on })],
      [off, on],
    ),
  ]);
}

/** A line whose value the player can copy with a tap. */
function copied(name: string, label: string, value: string, top: number): readonly NodeDraft[] {
  return [
    text(`${name}_title`, label, { ...type.body, color: color.ink5, align: 'left', at: at(58, top) }),
    text(name, value, { ...touch, ...type.number, size: 24, align: 'right', at: at(598, top), width: 380 }, [press()]),
    node(`${name}_sign`, { ...touch, at: at(622, top), size: [40, 40] }, [
      sprite('sign-copy', { size: [40, 40] }, { tint: color.mint7 }),
      press(),
    ]),
    line(`${name}_line`, 604, { at: at(WIDTH / 2, top + 34) }),
  ];
}

const buttons = { width: 290 } as const;
const row = (name: string, children: readonly NodeDraft[]): NodeDraft => node(name, {}, [], children);

export default dialog(
  'setting_view',
  {
    title: '设置',
    height: HEIGHT,
    width: WIDTH,
  },
  [
    setting('music_switch', '音乐', 'guitar', 189, 150),
    setting('audio_switch', '音效', 'speaker', 513, 150),
    setting('vibrate_switch', '震动', 'vibration', 189, 294),
    setting('quickUpgrade_switch', '快捷布置', 'hammer', 513, 294),
    ...copied('uid', '我的编号', 'ID:10086352', 406),
    row('e-mail_layout', copied('e-mail', '联系我们', 'hello@example.com', 474)),
    row('btn_layout', [
      button('fwtk_btn', '用户协议', { ...buttons, color: 'blue', at: at(194, 578) }),
      button('yszc_btn', '隐私政策', { ...buttons, color: 'blue', at: at(508, 578) }),
    ]),
    inline('more', 24, { at: at(WIDTH / 2, 680) }, [
      button('special_btn', '放映室', { ...buttons, color: 'gold' }),
      link('logout_btn', '注销账号', { size: 22, color: color.ink5 }),
    ]),
    text('version', '1.0.3.a41c9', { ...type.number, size: 22, color: color.ink5, at: at(WIDTH / 2, 768) }),
  ],
);
