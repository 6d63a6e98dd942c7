// Earlier seasons and their card groups, three in a row. One container has all pictures, another one all names, and so
// on, so that similar parts are drawn together.
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { AssetHolder } from '#framework/views/AssetHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { progressBar } from '../../../../kit/bars';
import { press } from '../../../../kit/buttons';
import { prefabsOf } from '../../../../kit/cardScreens';
import { COLUMN_WIDTH, GROUP_ROW_HEIGHT, template } from '../../../../kit/cards';
import { lookUp } from '../../../../kit/cells';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const FOLDER = 'remote/-card/history/prefab';
export const SEASON_ROW_HEIGHT = 310;
export const GROUPS_ROW_HEIGHT = 1030;
const TILE_SIZE = [214, 298] as const;
const COVER_PLACE = { at: [0, 38], size: [182, 204] } as const;

export interface SeasonLook {
  readonly name?: string;
  readonly owned?: number;
  readonly total?: number;
  readonly cover?: AssetRef;
}

const season = {
  bar: ({ owned = 0, total = 54 }: SeasonLook = {}): readonly NodeDraft[] => [
    picture('ground', 'card', { size: TILE_SIZE }),
    progressBar('progress_bar', { width: 170, height: 28, progress: owned / total, at: [0, -118] }),
    node('click_btn', { size: TILE_SIZE }, [press()]),
  ],
  icon: ({ cover }: SeasonLook = {}) => node('icon', COVER_PLACE, [part(Sprite, cover ? { spriteFrame: cover } : {})]),
  waiting: () => picture('icon', 'want', COVER_PLACE),
  progress: ({ owned = 0, total = 54 }: SeasonLook = {}) =>
    text('progress_text', `${owned}/${total}`, { ...type.number, size: 21, on: 'gold', at: [0, -117] }),
  name: ({ name = '赛季' }: SeasonLook = {}) =>
    text('name', name, { ...type.name, size: 25, at: [0, -82], width: 190 }, [part(i18nLabel, { i18nKey: name })]),
};
/** Example data: an earlier season. */
export const pastSeason = (name: string, look: SeasonLook, at: readonly [number, number]): NodeDraft =>
  node(
    name,
    { at, size: TILE_SIZE },
    [],
    [...season.bar(look), season.icon(look), season.progress(look), season.name(look)],
  );

const tile = (name: string, children: readonly NodeDraft[]) =>
  template(name, [COLUMN_WIDTH, SEASON_ROW_HEIGHT], children);
const container = (name: string, top: number, height: number) =>
  node(name, { anchor: [0, 1], at: [-COLUMN_WIDTH * 1.5, top], size: [COLUMN_WIDTH * 3, height] }, [
    part(Layout, { type: LayoutType.Grid, resizeMode: ResizeMode.Container, columns: 3 }),
  ]);
const row = (name: string, height: number, children: readonly NodeDraft[], assets: ReturnType<typeof prefabsOf>) =>
  node(
    name,
    { size: [COLUMN_WIDTH * 3, height] },
    [lookUp(children), part(AssetHolder, { prefabs: assets })],
    children,
  );

const seasonKinds = ['progress_bar', 'icon_default', 'icon', 'progress_text', 'name'] as const;
const groupKinds = [
  ['content', 'card_group_content'],
  ['icon_default', 'card_group_icon_default'],
  ['icon', 'card_group_icon'],
  ['top', 'card_group_top'],
  ['name', 'card_group_name'],
  ['btn_reward', 'card_group_btn_reward_count'],
  ['progress_text', 'card_group_progress_text'],
  ['progress_reward', 'card_group_progress_reward_count'],
] as const;

export const seasonTitle = (name = '赛季'): readonly NodeDraft[] => [
  picture('title_ground', 'pill', { at: [0, GROUPS_ROW_HEIGHT / 2 - 36], size: [360, 54] }),
  text('match_name', name, { ...type.heading, size: 30, at: [0, GROUPS_ROW_HEIGHT / 2 - 35], width: 320 }, [
    part(i18nLabel, { i18nKey: name }),
  ]),
];

export default {
  group_cell: row(
    'group_cell',
    SEASON_ROW_HEIGHT,
    seasonKinds.map((kind) => container(`group_${kind}_container`, SEASON_ROW_HEIGHT / 2, SEASON_ROW_HEIGHT)),
    prefabsOf(
      FOLDER,
      seasonKinds.map((kind) => `match_group_${kind}`),
    ),
  ),
  match_group_progress_bar: tile('match_group_progress_bar', season.bar()),
  match_group_icon: tile('match_group_icon', [season.icon()]),
  match_group_icon_default: tile('match_group_icon_default', [season.waiting()]),
  match_group_progress_text: tile('match_group_progress_text', [season.progress()]),
  match_group_name: tile('match_group_name', [season.name()]),
  card_group_cell: row(
    'card_group_cell',
    GROUPS_ROW_HEIGHT,
    [
      ...seasonTitle(),
      ...groupKinds.map(([kind]) =>
        container(`group_${kind}_container`, GROUPS_ROW_HEIGHT / 2 - 70, GROUP_ROW_HEIGHT * 3),
      ),
    ],
    prefabsOf(
      'remote/-card/cardmain/prefab',
      groupKinds.map(([, name]) => name),
    ),
  ),
};
