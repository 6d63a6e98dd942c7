// Atlases of the cards, of the covers of card groups, and of the card pages.
// The tables list the cards. The files in `albums` have a scene for each card.
import { readFileSync } from 'node:fs';
import type { AtlasPlan } from '../AtlasPlan';
import { drawing, emoji, group, inner, kit, type Picture, word } from '../pictures';
import { home } from './albums/home';
import { nightMarket } from './albums/nightMarket';
import { seaside } from './albums/seaside';
import { town } from './albums/town';
import { winter } from './albums/winter';
import { cardEntrances } from './entrances';
import { cardBacks, cardFrames, disc, groupTags, unknownCards } from './faces';
import { visibleAreas } from './measure';
import { type AlbumScenes, cardPicture, HEIGHT, readScene, WIDTH } from './scene';
import { cardScreen, readers, wishTent } from './screens';
import { seasons } from './seasons';

const scenes: AlbumScenes = { ...home, ...town, ...seaside, ...nightMarket, ...winter };
const HOME = 'room morning | 🐻 -50 10 74 | 🐱 52 10 70 wave | 🐰 0 4 82 up | 🧸 26 2 30';

/**
 * Scenes for the pages of the booklet that explains the cards. The last page has a second version for platforms on
 * which players cannot share links.
 */
const BOOKLET = {
  intro_01: 'stall noon | 🐱 -30 22 132 wave | 🧧 42 52 64 over glow',
  intro_02: 'room morning sparks | 🐰 -30 8 126 up | 🖼️ 46 96 60 air r10 | 🖼️ 26 52 54 air r-12 | 🧧 56 8 52',
  intro_03: 'meadow golden petals | 🐰 -44 8 118 wave | 🐻 44 8 122 wave flip | 💌 0 64 46 air glow',
  intro_03_1: 'study night sparks | 🐸 -40 8 118 up | 🔮 36 8 88 glow | ⭐ 36 112 34 air',
};

const content = (file: string) => readFileSync(new URL(`../../${file}`, import.meta.url), 'utf8');
const texts = JSON.parse(content('texts/zh.json')) as { readonly [key: string]: string };
type Row = { readonly [column: string]: string };
function rowsOf(table: string): readonly Row[] {
  const [head = [], ...rows] = content(`tables/${table}.tsv`)
    .trimEnd()
    .split('\n')
    .map((line) => line.split('\t'));
  return rows.map((cells) => Object.fromEntries(head.map((column, i) => [column, cells[i] ?? ''])));
}

const lines = [
  ...Object.values(scenes).flatMap(({ cover, cards }) => [cover, ...cards]),
  ...Object.values(seasons).map(({ scene }) => scene),
  ...Object.values(BOOKLET),
  HOME,
];
const seen = await visibleAreas(lines.flatMap((line) => readScene(line).things.map(({ code }) => code)));

/**
 * Returns a card scene for use inside another drawing. The ids of its gradients and filters get a prefix, so that they
 * stay unique.
 */
function prefixedScene(name: string, line: string): Picture {
  const picture = cardPicture(name, line, 1, seen);
  const svg = inner(picture);
  const own = new Set([...svg.matchAll(/ id="([^"]+)"/g)].map(([, id]) => id));
  const renamed = svg.replaceAll(/( id="|url\(#)([^")]+)/g, (all, sign: string, id: string) =>
    own.has(id) ? `${sign}in-${id}` : all,
  );
  return drawing(name, picture.box, renamed);
}
const enlarged = (name: string, line: string, size: number) =>
  drawing(
    name,
    [(-WIDTH / 2) * size, -HEIGHT * size, WIDTH * size, HEIGHT * size],
    group(`scale(${size})`, inner(cardPicture(name, line, 1, seen))),
    { whole: true },
  );

function albums(kind: 'main' | 'match', cardTable: string, groupTable: string): [string, AtlasPlan][] {
  const cards = rowsOf(cardTable);
  const groups = rowsOf(groupTable);
  const folder = `remote/-card/-atlas/-${kind}`;
  const sceneOf = (id: string) => {
    const found = scenes[id];
    if (!found) throw new Error(`${groupTable} ${id}: content/art/cards/albums has no scenes for this group.`);
    return found;
  };
  const pictures = groups.map(({ id = '' }): [string, AtlasPlan] => {
    const rows = cards.filter((card) => card.groupId === id).sort((a, b) => Number(a.id) - Number(b.id));
    const drawn = sceneOf(id).cards;
    if (drawn.length !== rows.length)
      throw new Error(`Group ${id} has ${rows.length} cards, but ${drawn.length} scenes.`);
    const frames = drawn.map((line, i) => [
      `${i + 1}`,
      cardPicture(`${id}-${i + 1}`, line, Number(rows[i]?.level), seen),
    ]);
    return [`${folder}/-cards/${id}/card_atlas`, { frames: Object.fromEntries(frames) }];
  });
  const covers = [...new Set(groups.map(({ matchId = '' }) => matchId))].map((album): [string, AtlasPlan] => {
    const frames = groups
      .filter(({ matchId }) => matchId === album)
      .map(({ id = '' }) => [id, cardPicture(`${id}-cover`, sceneOf(id).cover, 1, seen)]);
    return [`${folder}/-cover/${album}/cover_atlas`, { frames: Object.fromEntries(frames) }];
  });
  return [...pictures, ...covers];
}

const title = (text: string, outline: string, size = 34) => word(text, size, outline);
const ids = Object.keys(seasons) as (keyof typeof seasons)[];
const seasonArt = ids.flatMap((id): [string, AtlasPlan][] => {
  const { scene, colour, end } = seasons[id];
  const name = texts[`season_name_${id}`] ?? id;
  const folder = 'remote/-card/-atlas/-match';
  return [
    [
      `${folder}/-record/${id}/card_record`,
      {
        frames: {
          match_record: disc(`record-${id}`, prefixedScene(`record-${id}`, scene), colour),
          match_normal_title: title(name, '#7C4330', 30),
          match_select_title: title(name, '#D64A4A'),
        },
      },
    ],
    [
      `${folder}/-intro/${id}/card_intro`,
      { frames: { match_bg: enlarged(`intro-${id}`, scene, 3), match_end: title(end, '#7B4FC0', 56) } },
    ],
  ];
});
/** Pictures for the page of past seasons. Each atlas has the pictures of up to three seasons. */
const history = ids.flatMap((_, i): [string, AtlasPlan][] =>
  i % 3
    ? []
    : [
        [
          `remote/-card/-atlas/-history/cell_${i / 3}/cell_atlas`,
          {
            frames: Object.fromEntries(
              ids.slice(i, i + 3).map((id) => [id, cardPicture(`history-${id}`, seasons[id].scene, 3, seen)]),
            ),
          },
        ],
      ],
);

const yellowed = (svg: string) =>
  Object.entries({ '#FFFFFF': '#FBEBC8', '#FFFEFA': '#FBEBC8', '#FFF7E8': '#EFD3A0', '#F8DAAE': '#D9AE72' }).reduce(
    (drawn, [from, to]) => drawn.replaceAll(from, to),
    svg,
  );

export const CARD_CONTENT = 'remote/-card/face/card_content';

export const cardAtlases: { readonly [path: string]: AtlasPlan } = {
  /** Card frames, stars and labels. */
  [CARD_CONTENT]: { frames: cardFrames },
  'remote/-card/face/card_back': { on: CARD_CONTENT, frames: {}, rare: cardBacks },
  'remote/-card/face/card_group': { on: CARD_CONTENT, frames: groupTags },
  /** The frame around a selected card, an empty slot, and other pictures for the card pages. */
  'remote/-card/face/card_screen': { frames: cardScreen },
  'remote/-card/divination/main/wish_tent': { frames: wishTent },
  'remote/-card/divination/main/card_common': {
    frames: {
      ...unknownCards,
      button02: kit('btn-gold-m'),
      receive01: title('收到一张卡', '#1A5AA0', 56),
      receive02: title('愿望成真', '#9A4E12', 60),
    },
  },
  'remote/-card/intro/booklet': {
    frames: Object.fromEntries(Object.entries(BOOKLET).map(([name, line]) => [name, enlarged(name, line, 2)])),
  },
  'remote/-card/introduce/main': { frames: { bg_main: enlarged('intro-main', HOME, 3) } },
  'remote/-activity/entrybuttons-j/icon/button_icon': { frames: cardEntrances },
  /** The background of a card group's page. Past seasons have a yellowed version. */
  'remote/-card/groupdetail/page': {
    frames: {
      bg: kit('panel'),
      bg_history: kit('panel', {}, { name: 'panel-old', wrap: yellowed }),
    },
  },
  'remote/-card/cardmain/card_main_view': {
    frames: {
      record_main: disc('record-main', prefixedScene('record-main', HOME), '#FFB8A0'),
      title_main_normal: title('成长画册', '#7C4330', 30),
      title_main_select: title('成长画册', '#D64A4A'),
      tab_select: kit('tab-on'),
      tab_single_select: kit('tab-on'),
      tab_normal: kit('tab-off'),
      placeholder: emoji('1f5bc-fe0f', 96),
      readers,
    },
  },
  ...Object.fromEntries([
    ...albums('main', 'maincards', 'mainCardGroups'),
    ...albums('match', 'seasoncards', 'seasonCardGroups'),
    ...seasonArt,
    ...history,
  ]),
};
