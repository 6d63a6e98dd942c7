import { Opacity } from '#engine/components/Opacity';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, fontSize } from '#framework/constants/style';
import { press, touch } from './buttons';
import { icon, inline, picture, sprite } from './picture';
import { text, type } from './text';
import { viewParts } from './view';

const HEIGHT = 84;
/**
 * Size of the buttons for the selected item. GameItemInfoView places them from right to left. If there are three, it
 * makes them narrower.
 */
const BUTTON_SIZE = [144, 66] as const;
/** Slightly below the middle of the bar, so that the card does not touch the board. */
const cardPlace = { size: [536, 86], at: [0, 35] } as const;

/** A round button with a picture, and a label below the picture. */
const cornerButton = (
  name: string,
  label: string,
  face: 'round-blue' | 'round-gold',
  thing: NodeDraft,
  x: number,
  active = true,
): NodeDraft =>
  node(
    name,
    { ...touch, at: [x, 37], size: [88, 100], active },
    [sprite(face, { size: [88, 100] }), press()],
    [
      thing,
      text(`${name}_label`, label, {
        ...type.name,
        size: 26,
        on: face === 'round-blue' ? 'blue' : 'gold',
        at: [0, -34],
      }),
    ],
  );

const actionButton = (name: string, x: number): NodeDraft =>
  node(
    name,
    { ...touch, at: [x, 1], size: BUTTON_SIZE, active: false },
    [sprite('btn-blue-s', { size: BUTTON_SIZE }, { changes: true }), press()],
    [
      inline('content', 4, { at: [0, 4] }, [
        text('title', '出售', { ...type.name, size: 24, on: 'blue' }),
        picture('prop_icon', 'res_0', { size: [32, 32] }, { changes: true }),
        text('cost', '3', { ...type.number, size: 25, on: 'blue' }),
      ]),
      node('flash', { size: BUTTON_SIZE }, [sprite('round', { size: BUTTON_SIZE }), part(Opacity, { opacity: 0 })]),
    ],
  );

const itemInfo = (): readonly NodeDraft[] => [
  text('no_data_hint', '点击任意物品查看详情', { ...type.body, at: [0, 3], width: 480 }),
  node(
    'item_info_container',
    {},
    [],
    [
      node('item_btn', { ...touch, at: [-218, 2], size: [84, 84] }, [press()], [icon('item_icon', 74)]),
      node(
        'texts',
        { at: [-168, 0] },
        [],
        [
          inline('title_row', 12, { anchor: [0, 0.5], at: [0, 20] }, [
            text('name', '牛角包', { ...type.name, size: 26 }),
            text('level', '4 级', { ...type.body, size: 22 }),
          ]),
          text('describe', '两个一样的，合成切片面包', {
            ...type.least,
            align: 'left',
            at: [0, -14],
            width: 268,
          }),
        ],
      ),
      node(
        'countdown',
        { at: [-216, -25], size: [84, 28], active: false },
        [sprite('chip', { size: [84, 28] })],
        [text('countdown_time', '02:05', { ...type.number, size: fontSize.least, color: color.white, live: true })],
      ),
    ],
  ),
  actionButton('operate_btn_1', 182),
  actionButton('operate_btn_2', 30),
  actionButton('operate_btn_3', -122),
];
const barParts = (info: NodeDraft, back: string): readonly NodeDraft[] => [
  cornerButton('back_btn', back, 'round-blue', picture('home', 'home', { size: [62, 62], at: [0, 12] }), -321),
  info,
  cornerButton(
    'ware_house_entry',
    '仓库',
    'round-gold',
    picture('warehouse_icon', 'suitcase', { size: [62, 62], at: [0, 12] }),
    321,
  ),
  // Visible instead of the warehouse button: "task_list_btn" on boards of cups, "book" on the board of the chef event.
  cornerButton(
    'task_list_btn',
    '任务',
    'round-gold',
    picture('task_list_icon', 'trophy', { size: [62, 62], at: [0, 12] }),
    321,
    false,
  ),
  cornerButton('book', '图鉴', 'round-gold', picture('book_icon', 'book', { size: [62, 62], at: [0, 12] }), 321, false),
];

/**
 * The bar below a board, with the selected item. `back` is the label of the left button. `more` adds nodes to the card
 * of the selected item.
 */
export function boardBar(back: string, ...more: readonly NodeDraft[]): NodeDraft {
  const infoChildren = [...itemInfo(), ...more];
  const info = node(
    'game_item_info_view',
    cardPlace,
    [sprite('card', cardPlace), ...viewParts(infoChildren)],
    infoChildren,
  );
  const children = barParts(info, back);
  return node('board_bottom_view', { anchor: [0.5, 0], size: [750, HEIGHT] }, [...viewParts(children)], children);
}
