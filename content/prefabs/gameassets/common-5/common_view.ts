import { HorizontalAlign, VerticalAlign } from '#engine/components/Label';
import { RichText } from '#engine/components/RichText';
import { node, part } from '#engine/prefab/builder';
import { ViewLayer } from '#framework/constants/FrameworkDefine';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { type ButtonColor, button } from '../../kit/buttons';
import { icon, inline } from '../../kit/picture';
import { within } from '../../kit/place';
import { dialog } from '../../kit/view';

/** Height for short texts. Code enlarges the window for longer ones. */
const HEIGHT = 508;
const at = within(630, HEIGHT);

/** A button. `label` is its text, or the key of its text. */
const choice = (name: string, label: string, shade: ButtonColor, labelName: string) => {
  const made = button(name, '', { size: 'L', width: 252, color: shade, labelName });
  const [words] = made.children;
  if (!words) throw new Error('The button has no label.');
  return node(name, made.data, made.parts, [
    node(labelName, words.data, [...words.parts, part(i18nLabel, { i18nKey: label })], words.children),
  ]);
};

export default dialog(
  'common_view',
  {
    title: '提示',
    ribbonWidth: 480,
    height: HEIGHT,
    options: { viewLayer: ViewLayer.Top, hideWhenClickMask: false },
  },
  [
    icon('guest', 112, { at: at(315, 118) }, 'head/rabbit'),
    node('text', { at: at(315, 242), size: [530, 132] }, [
      part(RichText, {
        text: '确定吗？',
        fontSize: 30,
        color: color.ink7,
        maxWidth: 530,
        horizontalAlign: HorizontalAlign.Center,
        verticalAlign: VerticalAlign.Center,
      }),
    ]),
    inline('buttons', 24, { at: at(315, 388) }, [
      choice('red_btn', '取消', 'red', 'red_btn_label'),
      choice('ok_btn', 'UI_cxlj', 'green', 'btn_label'),
    ]),
  ],
);
