import { AlignMode, Widget } from '#engine/components/Widget';
import { type Draft, node, part } from '#engine/prefab/builder';
import { safely } from '../../../../kit/cardScreens';
import { screen } from '../../../../kit/view';

/** Entrances stand in a column at each side of the record player; code makes their buttons. */
const COLUMN = [104, 480] as const;

export const functionParts = (left: readonly Draft[] = [], right: readonly Draft[] = []): readonly Draft[] => [
  safely([
    node(
      'container$Widget',
      { size: [750, 1334] },
      [part(Widget, { left: 0, right: 0, top: 0, bottom: 0, mode: AlignMode.Always })],
      [
        node(
          'left_btn_list$Widget',
          { size: COLUMN, anchor: [0.5, 1], at: [-317, 567] },
          [part(Widget, { left: 6, top: 100 })],
          left,
        ),
        node(
          'right_btn_list',
          { size: COLUMN, anchor: [0.5, 1], at: [317, 567] },
          [part(Widget, { right: 6, top: 100 })],
          right,
        ),
      ],
    ),
  ]),
];

export default screen(
  'card_function_view',
  { reference: 'CardFunctionViewRef', options: { maskOpacity: 0 } },
  functionParts(),
);
