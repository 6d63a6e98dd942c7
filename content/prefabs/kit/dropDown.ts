import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, componentOf, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { List } from '#framework/widgets/List';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import { press, touch } from './buttons';
import { picture, sprite } from './picture';
import { text, type } from './text';

const size = [280, 80] as const;
const ROW_HEIGHT = 88;
/** Number of choices that are visible at once. Half a choice at the end shows that the list can be scrolled. */
const VISIBLE_ROWS = 3.5;

export interface DropDownOptions extends Omit<NodeProps, 'size'> {
  readonly words?: string;
  readonly labelName?: string;
  readonly arrowName?: string;
  /** Path of the prefab of one choice. */
  readonly row?: string;
  /** Number of visible choices. 3.5 by default. */
  readonly rows?: number;
}

export function dropDown(name: string, options: DropDownOptions = {}): NodeDraft {
  const {
    words = '请点击选择',
    labelName = 'descLabel',
    arrowName = 'arrow',
    row = 'gameassets/dropdown-3/dropdown_item',
    rows = VISIBLE_ROWS,
    ...where
  } = options;
  const open = [260, rows * ROW_HEIGHT] as const;
  const paper = open[1] + 32;
  const listView = node('listView', { size: open, anchor: [0.5, 1], at: [0, open[1] / 2] }, [
    part(List, { itemPrefab: asset('prefab', row) }),
  ]);
  const view = node('view', { size: open }, [part(StencilMask)], [listView]);
  const place = { size: [280, paper], at: [0, -36 - paper / 2], active: false } as const;
  const scrollView = node(
    'scrollView',
    place,
    [sprite('card', place), part(ScrollView, { content: listView })],
    [node('content', { size: open, at: [0, 4] }, [], [view])],
  );
  const sign = picture(arrowName, 'sign-next', { at: [108, 4], angle: -90 }, { tint: color.milk4 });
  return node(
    name,
    { ...touch, ...where, size },
    [
      sprite('card', { size }),
      press(),
      part(QXDropDown, {
        listView: componentOf(listView, List),
        scrollView: componentOf(scrollView, ScrollView),
        arrow: sign,
      }),
    ],
    [
      text(labelName, words, { ...type.body, color: color.ink9, align: 'left', at: [-116, 3], width: 190 }),
      sign,
      scrollView,
    ],
  );
}
