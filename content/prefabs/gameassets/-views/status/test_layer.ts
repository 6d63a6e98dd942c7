import { Label } from '#engine/components/Label';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { TextInput } from '#engine/components/TextInput';
import { componentOf, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXButton } from '#framework/widgets/QXButton';
import { TestBox } from '#shell/testpanel/TestBox';
import { button } from '../../../kit/buttons';
import { picture } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const show = button('show_btn', '测试面板', { size: 'S', color: 'blue', at: [0, 490] });
const get = button('get_btn', '确定', { size: 'M', at: [0, -90] });

const words = text('input_text', '', { ...type.body, color: color.ink9, width: 440 });
const hint = text('input_hint', '请输入id', type.hint);
const field = node(
  'input_box',
  { at: [0, 40], size: [480, 84] },
  [
    part(TextInput, {
      placeholder: '请输入id',
      textLabel: componentOf(words, Label),
      placeholderLabel: componentOf(hint, Label),
    }),
  ],
  [picture('ground', 'card', { size: [480, 84] }), hint, words],
);
const input = node(
  'input_panel',
  { size: [560, 340], active: false },
  [],
  [picture('paper', 'panel', { size: [560, 340] }), field, get],
);

const container = node(
  'container',
  { size: [668, 10] },
  [part(Layout, { type: LayoutType.Grid, resizeMode: ResizeMode.Container, spacingX: 16, spacingY: 16 })],
  [button('test_btn', '过关', { size: 'S', color: 'blue', width: 212 })],
);
const list = node(
  'test_list',
  { at: [0, -50], active: false },
  [],
  [picture('paper', 'panel', { size: [730, 1000] }), container],
);

export default node(
  'test_layer',
  { size: [750, 1334] },
  [
    part(TestBox, {
      showBtn: componentOf(show, QXButton),
      testList: list,
      inputNode: input,
      inputBox: componentOf(field, TextInput),
      get_btn: componentOf(get, QXButton),
      container,
    }),
  ],
  [list, input, show],
);
