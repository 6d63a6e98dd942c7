// A tab of the theme window: a table of themes, and a button. A row of three themes consists of seven layers, so that
// pictures of one atlas are drawn together.
import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';

import { color } from '#framework/constants/style';
import { AssetHolder } from '#framework/views/AssetHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { QXButton } from '#framework/widgets/QXButton';
import { QXTableView, TableViewFillDirection } from '#framework/widgets/QXTableView';
import { button } from './buttons';
import { lookUp } from './cells';
import { clock } from './people';
import { icon, picture, sprite } from './picture';
import { text, type } from './text';

export const PAGE_SIZE = [642, 960] as const;
export const ROW_HEIGHT = 280;
const COLUMN_X = [-212, 0, 212] as const;
const CARD_SIZE = [200, 264] as const;
const ICON_PLACE = { size: [180, 180], at: [0, 30] } as const;
/** Background colours of the selected theme and of the other themes. Code sets the same colours. */
const SELECTED_COLOR = 0x029680;
const NORMAL_COLOR = 0xded4c3;

export const boardTheme = (picture: string) => atlasFrame('remote/-theme/board/texture', picture);

export interface ThemeCard {
  readonly name: string;
  /** Path of the theme's picture. */
  readonly shown: string;
  readonly locked?: boolean;
  readonly chosen?: boolean;
  readonly ends?: boolean;
}

/** One layer of a row with three themes. `make` returns the nodes of a slot; slots start at 1. */
const layer = (
  name: string,
  make: (slot: number, card?: ThemeCard) => readonly NodeDraft[],
  row?: readonly ThemeCard[],
): NodeDraft => {
  const slots = COLUMN_X.flatMap((x, i) =>
    make(i + 1, row?.[i]).map((each) =>
      node(
        each.data.name,
        { ...each.data, at: [x + (each.data.at?.[0] ?? 0), each.data.at?.[1] ?? 0] },
        each.parts,
        each.children,
      ),
    ),
  );
  return node(name, { size: [PAGE_SIZE[0], ROW_HEIGHT] }, [lookUp(slots)], slots);
};

export const themeCells = {
  theme_cell_bg: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_bg',
      (i, card) => [
        node(`bg${i}`, { size: CARD_SIZE }, [
          sprite('round', { size: CARD_SIZE }, { tint: card?.chosen ? SELECTED_COLOR : NORMAL_COLOR }),
          // A QXButton that does not shrink when pressed, because the layers above would not shrink with it.
          part(QXButton),
        ]),
      ],
      row,
    ),
  theme_cell_img: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_img',
      (i, card) => [
        node(`icon${i}`, ICON_PLACE, [part(Sprite, card ? { spriteFrame: asset('spriteFrame', card.shown) } : {})]),
      ],
      row,
    ),
  theme_cell_cover: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_cover',
      (i, card) => [
        node(
          `container${i}`,
          ICON_PLACE,
          [],
          [
            node(
              `mask${i}`,
              { size: ICON_PLACE.size, active: card?.locked ?? false },
              [],
              [
                node('dark', { size: ICON_PLACE.size }, [
                  sprite('round', { size: ICON_PLACE.size }, { tint: color.dim }),
                  part(Opacity, { opacity: 105 }),
                ]),
                icon('lock', 76, { at: [60, 60] }, 'lock'),
              ],
            ),
          ],
        ),
      ],
      row,
    ),
  theme_cell_sel: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_sel',
      (i, card) => [
        node(`sel${i}`, { size: [216, 280], active: card?.chosen ?? false }, [
          part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: asset('spriteFrame', boardTheme('mark')) }),
        ]),
      ],
      row,
    ),
  theme_cell_chosen: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_chosen',
      (i, card) => [picture(`sel${i}`, 'check', { at: [76, 106], scale: 1.5, active: card?.chosen ?? false })],
      row,
    ),
  theme_cell_name: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_name',
      (i, card) => [
        text(
          `name${i}`,
          card?.name ?? '',
          { ...type.name, size: 26, on: 'amount', at: [0, -94], width: 180 },
          card ? [] : [part(i18nLabel)],
        ),
      ],
      row,
    ),
  theme_cell_clock: (row?: readonly ThemeCard[]) =>
    layer(
      'theme_cell_clock',
      (i, card) => [clock(`clock${i}`, '已结束', { at: [0, -46], active: card?.ends ?? false })],
      row,
    ),
} as const;

/** The tab with its table. `save` is the label of the button, and `rows` is example data. */
export function themePage(name: string, save: string, rows: readonly (readonly ThemeCard[])[] = []): NodeDraft {
  const window = [PAGE_SIZE[0], PAGE_SIZE[1] - 140] as const;
  const layers = Object.values(themeCells).map((cell, i) =>
    node(
      `shown_${i}`,
      {},
      [],
      rows.map((row, k) => {
        const made = cell(row);
        return node(
          made.data.name,
          { ...made.data, at: [0, window[1] / 2 - ROW_HEIGHT * (k + 0.5)] },
          made.parts,
          made.children,
        );
      }),
    ),
  );
  const content = node('content', { size: window, anchor: [0.5, 0], at: [0, -window[1] / 2] });
  const table = node(
    'tableView',
    { size: window, at: [0, 70] },
    [
      part(ScrollView, { content }),
      part(QXTableView, { fillDirection: TableViewFillDirection.UpDown }),
      part(StencilMask),
    ],
    [content, ...layers],
  );
  const children = [table, button('saveBtn', save, { size: 'L', width: 320, at: [0, 62 - PAGE_SIZE[1] / 2] })];
  const cells: ComponentDraft = part(AssetHolder, {
    prefabs: Object.keys(themeCells).map((cell) => asset('prefab', `remote/-theme/view/${cell}`)),
  });
  return node(name, { size: PAGE_SIZE }, [lookUp(children), cells], children);
}
