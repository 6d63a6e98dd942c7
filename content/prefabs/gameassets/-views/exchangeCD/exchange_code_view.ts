import { Label } from '#engine/components/Label';
import { TextInput } from '#engine/components/TextInput';
import { componentOf, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { button } from '../../../kit/buttons';
import { icon, picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 560;
const at = within(630, HEIGHT);

const field = [486, 92] as const;
const hint = text('hint', '点击输入', { ...type.name, color: 0xb99a9f, width: 440 });
const words = text('words', '', { ...type.name, size: 32, width: 440 });
const editbox = node(
  'editbox',
  { at: at(315, 268), size: field },
  [
    sprite('inset', { size: field }),
    part(TextInput, {
      placeholder: '点击输入',
      textLabel: componentOf(words, Label),
      placeholderLabel: componentOf(hint, Label),
    }),
  ],
  [hint, words],
);
const notch = (name: string, left: number) =>
  picture(name, 'disc', { at: at(left, 212), size: [44, 44] }, { tint: color.milk1 });

/** The window for gift codes. It stays open after a code, so that the player can enter another one. */
export default dialog('exchange_code_view', { title: '兑换码', height: HEIGHT }, [
  picture('ticket', 'reward-gold', { at: at(315, 226), size: [550, 236] }),
  notch('notch_left', 42),
  notch('notch_right', 588),
  icon('gift', 76, { at: at(116, 158), angle: 10 }, 'gift'),
  text('lead', '把码写在票上', { ...type.heading, size: 30, color: color.gold9, at: at(315, 160) }),
  icon('star', 60, { at: at(514, 158), angle: -10 }, 'res_0'),
  editbox,
  button('reward_btn', '兑换', { size: 'L', width: 360, at: at(315, 442) }),
  node(
    'prompt_bg',
    { at: [0, 0], size: [470, 84], active: false },
    [sprite('toast', { size: [470, 84] })],
    [text('text', '', { ...type.name, color: color.white, width: 420 }, [part(i18nLabel)])],
  ),
]);
