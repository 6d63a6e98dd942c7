// Parts of the league page: choices in lists, and additional nodes for the rows of players.
import { ScrollView } from '#engine/components/ScrollView';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, componentOf, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { List } from '#framework/widgets/List';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import { SelectNode } from '#framework/widgets/SelectNode';
import { TabChoiceItem } from '#league/TabChoiceItem';
import { press, touch } from './buttons';
import { bubble } from './marks';
import { picture, sprite } from './picture';
import { text, type } from './text';

const folder = 'remote/-tabrank/main/prefab';
export const regionRows = {
  list: `${folder}/tab_region_item`,
  province: `${folder}/tab_select_province_item`,
  city: `${folder}/tab_select_city_item`,
} as const;

/** A choice in a drop-down list. */
export function choiceRow(name: string, labelName: string): NodeDraft {
  const chosen = picture('selected', 'check', { at: [104, 0] });
  return node(
    name,
    { size: [260, 88] },
    [press(), part(TabChoiceItem), part(SelectNode, { mSelected: chosen })],
    [text(labelName, '', { ...type.body, align: 'left', at: [-108, 0], width: 190 }), chosen],
  );
}

/** The list of honours from which the player chooses one. It opens with a tap on the line below the player's name. */
function honours(): readonly NodeDraft[] {
  const open = [260, 264] as const;
  const listView = node('honor_list', { size: open, anchor: [0.5, 1], at: [0, open[1] / 2] }, [
    part(List, { itemPrefab: asset('prefab', `${folder}/tab_honor_item`) }),
  ]);
  const place = { at: [-40, -190], size: [284, 296], active: false } as const;
  const content = node(
    'honor_content',
    place,
    [sprite('card', place), part(ScrollView, { content: listView })],
    [node('honor_view', { size: open, at: [0, 4] }, [part(StencilMask)], [listView])],
  );
  const arrow = picture(
    'honor_arrow',
    'sign-next',
    { at: [78, -17], angle: -90, size: [32, 32], active: false },
    { tint: color.mint7 },
  );
  return [
    node('honorRoot', { at: [-40, -190] }),
    node('honorContent', { ...touch, at: [-40, -18], size: [232, 44] }, [
      press(),
      part(QXDropDown, { listView: componentOf(listView, List), scrollView: componentOf(content, ScrollView), arrow }),
    ]),
    arrow,
    content,
  ];
}

export const leagueParts = (): readonly NodeDraft[] => [
  text('noenterrank', '100+', { ...type.number, size: 30, color: color.ink7, at: [-292, 4], active: false }),
  node('prop_container', { ...touch, at: [170, 4], size: [170, 88] }, [press()]),
  node('star_root_flag', { at: [170, 66] }),
  bubble('starNumDetail', { width: 190, height: 66, tail: 0, at: [170, 84], active: false }, [
    text('starLabel', '123456', { ...type.number, size: 26, at: [0, 3] }),
  ]),
  ...honours(),
];
