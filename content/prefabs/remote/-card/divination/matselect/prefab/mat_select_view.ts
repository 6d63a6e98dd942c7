import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { button, closeButton, press } from '../../../../../kit/buttons';
import { atBottom, atTop, inSafeArea, prefabsOf, tallList } from '../../../../../kit/cardScreens';
import { dropDown } from '../../../../../kit/dropDown';
import { find } from '../../../../../kit/find';
import { ribbon } from '../../../../../kit/panels';
import { icon, picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';
import { TABLE } from '../../main/prefab/card_divination_view';
import layers, { MAT_CELL_SIZE } from './layers';

const FOLDER = 'remote/-card/divination/matselect/prefab';
/** Height of the raised table above the lower edge of the safe area. */
const RAISED_Y = TABLE.parent + TABLE.high;
const LIST_TOP = RAISED_Y - 166;

const sorting = (): NodeDraft => {
  const made = dropDown('sort_drop_down', {
    words: '默认',
    labelName: 'sortTypeLabel',
    arrowName: 'dropArrow',
    at: [190, LIST_TOP - 62],
  });
  for (const { fields } of find(made, 'listView').parts)
    if ('itemPrefab' in fields) Object.assign(fields, { itemPrefab: asset('prefab', `${FOLDER}/sort_item`) });
  return node(made.data.name, made.data, made.parts, [
    ...made.children,
    picture('tipArrow', 'sign-next', { at: [36, 4], size: [36, 36], angle: 90, active: false }, { tint: color.wood5 }),
  ]);
};

export interface MatLook {
  readonly slots?: readonly NodeDraft[];
  readonly cards?: readonly NodeDraft[];
  readonly chosen?: number;
}

/** The page on which the player selects spare cards: three slots on the table, and the list below. */
export const matParts = ({ slots = [], cards = [], chosen = 0 }: MatLook = {}): readonly NodeDraft[] => {
  const bottom = 164;
  const list = tallList(
    'card_list',
    {
      width: MAT_CELL_SIZE[0] * 4,
      top: 0,
      bottom,
      height: LIST_TOP - 104 - bottom,
      parts: [part(QXTableView, { fillDirection: TableViewFillDirection.UpDown })],
    },
    cards,
  );
  return [
    node('screen', { size: [2400, 3200] }, [press()]),
    inSafeArea([
      atTop('head', [ribbon('title', '放上三张卡片', { at: [0, -80] }), closeButton({ at: [318, -68] }, 'btn_close')]),
      atBottom('foot', [
        picture('paper', 'card', { size: [738, LIST_TOP + 200], anchor: [0.5, 1], at: [0, LIST_TOP] }),
        list,
        node(
          'matRoot',
          { at: [0, RAISED_Y + 10] },
          [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 50 })],
          slots,
        ),
        text('num_hint', '挑多出来的', { ...type.name, align: 'left', at: [-330, LIST_TOP - 60], width: 220 }),
        text('num', `${chosen}/3`, {
          ...type.number,
          size: 34,
          color: color.coral7,
          align: 'left',
          at: [-172, LIST_TOP - 60],
        }),
        node(
          'no_card',
          { at: [0, 520], active: false },
          [],
          [
            icon('friend', 150, { at: [0, 70] }, 'head/koala'),
            text('no_card_label', '还没有多出来的卡片', { ...type.heading, size: 30, at: [0, -40] }),
            text('no_card_hint', '多开几个卡包再来吧', { ...type.body, at: [0, -84] }),
          ],
        ),
        button('confirm_btn', '放好了', {
          size: 'L',
          width: 360,
          labelName: 'Label',
          color: chosen < 3 ? 'grey' : 'green',
          at: [0, 92],
        }),
        sorting(),
      ]),
    ]),
  ];
};

export default screen(
  'mat_select_view',
  {
    options: { maskOpacity: 0, hideWhenClickMask: false },
    assets: { prefabs: prefabsOf(FOLDER, Object.keys(layers)) },
  },
  matParts(),
);
