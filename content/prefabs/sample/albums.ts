// Card albums with example data: the album page, the page of a group, and single cards.
import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { type CardLook, COLUMN_WIDTH, type GroupLook, groupPieces, hiddenCard, wholeCard } from '../kit/cards';
import { mainIcon } from '../kit/main';
import { icon, picture } from '../kit/picture';
import { levelBadge, statusPill } from '../kit/status';
import { text, type } from '../kit/text';
import { album, ground } from '../remote/-card/cardmain/prefab/card_view';
import { openPage } from '../remote/-card/groupdetail/prefab/group_detail_view';

const SEASON = 's0002';
const shown = (path: string, name: string) => asset('spriteFrame', atlasFrame(path, name));
const homeCover = (group: number) =>
  shown(`remote/-card/-atlas/-main/-cover/${group > 5 ? 2 : 1}/cover_atlas`, `${1310000 + group}`);
const coverOf = (group: number) => shown(`remote/-card/-atlas/-match/-cover/${SEASON}/cover_atlas`, `${group}`);
const pictureOf = (group: number, card: number, kind: 'main' | 'match' = 'match') =>
  shown(`remote/-card/-atlas/-${kind}/-cards/${group}/card_atlas`, `${card}`);
const sprite = (name: string, frame: ReturnType<typeof shown>, place: Parameters<typeof node>[1]) =>
  node(name, place, [part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: frame })]);

/** The status bar and the tab bar of the game. */
const bars: readonly NodeDraft[] = [
  levelBadge('level', '21', { at: [-322, 612] }),
  statusPill('energy', { icon: 'res_1', amount: '86', limit: '/100', plus: true, width: 190, at: [-168, 614] }),
  statusPill('stars', { icon: 'res_0', amount: '128', width: 150, at: [38, 614] }),
  statusPill('diamonds', { icon: 'res_2', amount: '2,450', plus: true, width: 180, at: [226, 614] }),
  picture('tab_ground', 'tabbar', { size: [750, 138], at: [0, -598] }, { tiled: true }),
  picture('tab_chosen', 'card', { size: [210, 180], at: [135, -606] }),
  ...(['icon_cup', 'icon_build', 'icon_board', 'icon_card', 'icon_rank'] as const).flatMap((name, i) => {
    const x = [-307, -172, -37, 135, 307][i] ?? 0;
    const chosen = i === 3;
    return [
      mainIcon(name, chosen ? 92 : 70, name, { at: [x, chosen ? -566 : -590] }),
      text(`${name}_label`, ['杯赛', '小屋', '合成', '卡册', '排行'][i] ?? '', {
        ...type.name,
        size: chosen ? 28 : 24,
        at: [x, -640],
      }),
    ];
  }),
];

const groups: readonly GroupLook[] = [
  { name: '小推车出发', owned: 9, state: 'done' },
  { name: '烟火小吃街', owned: 9, state: 'full', energy: '80' },
  { name: '套圈有奖', owned: 7, energy: '100', isNew: true },
  { name: '巷口乐队', owned: 5, energy: '120' },
  { name: '屋顶看星星', owned: 3, energy: '150' },
  { name: '最后一盏灯', owned: 2, energy: '200' },
];
const chapters: readonly GroupLook[] = [
  { name: '搬家第一天', owned: 6, state: 'done', cover: homeCover(1) },
  { name: '厨房交响曲', owned: 5, energy: '50', cover: homeCover(2) },
  { name: '枕头大会', owned: 3, energy: '60', cover: homeCover(3) },
  { name: '大厨的秘方', owned: 1, energy: '100', contest: true, cover: homeCover(4) },
  { name: '小枫的委托', state: 'locked', commission: true, place: '特殊任务解锁', cover: homeCover(5) },
  { name: '街角花店', state: 'locked', place: '2-1', cover: homeCover(6) },
];
const group = (look: GroupLook, i: number): NodeDraft => {
  const full = { cover: coverOf(1310201 + i), total: 9, ...look };
  const pieces = [
    ...groupPieces.content(full),
    groupPieces.icon(full),
    ...groupPieces.top(full),
    groupPieces.name(full),
    groupPieces.claim(full),
    groupPieces.progress(full),
    groupPieces.reward(full),
    groupPieces.shade(full),
    groupPieces.unlock(full),
  ];
  const at = [((i % 3) - 1) * COLUMN_WIDTH, -56 - Math.floor(i / 3) * 320] as const;
  return node(`group_${i + 1}`, { at, size: [214, 304] }, [], pieces);
};

const RECORD = `remote/-card/-atlas/-match/-record/${SEASON}/card_record`;

const cardNames = [
  '擦亮小推车',
  '灯泡试八遍',
  '招牌写错字',
  '猫来占摊位',
  '邻摊送头蒜',
  '电线打了结',
  '开张第一单',
  '找零用纽扣',
  '夜市开张啦',
];
const levels = [1, 1, 1, 1, 1, 2, 2, 2, 3];
const states: readonly CardLook[] = [{ count: 3 }, {}, { count: 2 }, {}, { isNew: true }, {}, {}, { level: 0 }, {}];
const cards = cardNames.map((name, i): NodeDraft => {
  const look = {
    ...states[i],
    level: levels[i] ?? 1,
    season: true,
    colour: 1,
    name,
    index: `1:${i + 1}`,
    picture: pictureOf(1310201, i + 1),
  };
  const place = { at: [((i % 3) - 1) * COLUMN_WIDTH, 237 - Math.floor(i / 3) * 310] as const };
  return states[i]?.level === 0 ? hiddenCard(`card_${i + 1}`, look, place) : wholeCard(`card_${i + 1}`, look, place);
});
const rewards = (['res_1', 'res_2', 'gift'] as const).map((name, i) => ({
  icon: icon(`reward_${i + 1}`, 68, {}, name),
  count: node(
    `count_${i + 1}`,
    { size: [68, 34] },
    [],
    [text('count', ['60', '10', '1'][i] ?? '', { ...type.amount, size: 25 })],
  ),
}));

const page = (name: string, children: readonly NodeDraft[]) => node(name, { size: [750, 1334] }, [], children);

const best: readonly (readonly [group: number, card: number, kind: 'main' | 'match', look: CardLook])[] = [
  [1310103, 9, 'match', { level: 4, colour: 3, name: '鲸鱼打喷嚏', index: '3:9' }],
  [1310105, 9, 'match', { level: 5, colour: 5, name: '整片海亮了', index: '5:9', count: 2 }],
  [1310203, 4, 'match', { level: 2, colour: 3, name: '捞鱼捞到月', index: '3:4' }],
  [1310206, 9, 'match', { level: 5, colour: 6, name: '明晚老地方', index: '6:9', isNew: true }],
  [1310306, 8, 'match', { level: 5, colour: 6, name: '极光到站啦', index: '6:8' }],
  [1310304, 5, 'match', { level: 3, colour: 4, name: '猴子占雅座', index: '4:5' }],
  [1310003, 6, 'main', { level: 4, colour: 3, name: '梦里有鲸鱼', index: '3:6' }],
  [1310001, 1, 'main', { level: 1, colour: 1, name: '纸箱会走路', index: '1:1', count: 4 }],
  [1310009, 6, 'main', { level: 5, colour: 3, name: '终点是云海', index: '4:6' }],
];
const hidden = [1, 3, 5].flatMap((level, i) => [
  hiddenCard(`back_${i}`, { level, season: i > 0 }, { at: [(i - 1) * COLUMN_WIDTH, -482] }),
]);

export default {
  album: page('album', [
    ground,
    album(
      {
        left: sprite('record_main', shown('remote/-card/cardmain/card_main_view', 'record_main'), {
          at: [-186, 312],
          scale: 0.5,
        }),
        centre: sprite('record_match', shown(RECORD, 'match_record'), { at: [64, 384] }),
        title: sprite('title', shown(RECORD, 'match_select_title'), { at: [0, -2] }),
      },
      groups.map((look, i) => group({ ...look, season: true }, i)),
    ),
    ...bars,
  ]),
  /** The main album, in which some groups are still locked. */
  chapter: page('chapter', [
    ground,
    album(
      {},
      chapters.map((look, i) => group({ total: 6, ...look }, i)),
    ),
    ...bars,
  ]),
  group: page(
    'group',
    openPage(
      '小推车出发',
      { icons: rewards.map((each) => each.icon), counts: rewards.map((each) => each.count) },
      cards,
    ).concat(bars.slice(0, 4)),
  ),
  cards: page('cards', [
    ground,
    ...best.map(([id, card, kind, look], i) =>
      wholeCard(
        `card_${i + 1}`,
        { ...look, season: kind === 'match', picture: pictureOf(id, card, kind) },
        { at: [((i % 3) - 1) * COLUMN_WIDTH, 482 - Math.floor(i / 3) * 322] },
      ),
    ),
    ...hidden,
  ]),
};
