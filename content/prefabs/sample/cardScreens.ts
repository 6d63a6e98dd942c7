// Pages and windows for cards and albums, with example data.
import { atlasFrame } from '#engine/assets/formats';
import { Widget } from '#engine/components/Widget';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { neededItem } from '../kit/board';
import type { CardLook } from '../kit/cards';
import { COLUMN_WIDTH, GROUP_ROW_HEIGHT, groupPieces, wholeCard } from '../kit/cards';
import type { Entrance } from '../kit/entrances';
import { find } from '../kit/find';
import { oldPage } from '../kit/oldPage';
import { LEVEL_ROW } from '../kit/passes';
import { frame } from '../kit/picture';
import { cloth } from '../kit/sampleGround';
import { twoTrackParts, twoTrackRow } from '../kit/twoTracks';
import { functionParts } from '../remote/-activity/entrybuttons-j/prefab/card_function_view';
import { ground } from '../remote/-card/cardmain/prefab/card_view';
import { collectedParts } from '../remote/-card/collectreward/prefab/card_collect_reward_view';
import { collected } from '../remote/-card/collectreward/prefab/parts';
import { shownArea } from '../remote/-card/divination/cardselect/prefab/area';
import { selectParts } from '../remote/-card/divination/cardselect/prefab/card_select_view';
import { wishResult } from '../remote/-card/divination/main/prefab/card_divination_reward_view';
import { wishParts } from '../remote/-card/divination/main/prefab/card_divination_view';
import { MAT_CELL_SIZE, slot, spareCard } from '../remote/-card/divination/matselect/prefab/layers';
import { matParts } from '../remote/-card/divination/matselect/prefab/mat_select_view';
import { recordView } from '../remote/-card/divination/mergerecord/prefab/merge_record_view';
import { recordParts } from '../remote/-card/divination/mergerecord/prefab/record_item';
import wishRules from '../remote/-card/divination/rule/card_divination_rule_view';
import { giftParts } from '../remote/-card/gift/card_gift_view';
import { giftReward } from '../remote/-card/gift/reward_item';
import { getParts } from '../remote/-card/give/get_card_view';
import { giveParts } from '../remote/-card/give/give_card_view';
import { GROUPS_ROW_HEIGHT, pastSeason, SEASON_ROW_HEIGHT, seasonTitle } from '../remote/-card/history/prefab/rows';
import { bookletParts } from '../remote/-card/intro/card_intro_view';
import { introduceParts } from '../remote/-card/introduce/prefab/card_introduce_view';
import { exchangeView } from '../remote/-card/list/change_list_view';
import { GIFT_ROW_SIZE, type GiftLook, giftRow } from '../remote/-card/list/list_tag';
import { boughtParts } from '../remote/-card/market/buy_card_view';
import { marketParts } from '../remote/-card/market/market_view';
import { MARKET_ROW_HEIGHT, type OfferLook, offeredCard } from '../remote/-card/market/parts';
import passRules from '../remote/-card/ruleview/card_rule_view';
import cells from '../remote/-card/task/prefab/cells';
import keep from '../remote/-card/taskkeep/card_task_keep_view';
import refresh from '../remote/-card/taskrefresh/card_task_refresh_view';
import { chestItem, chestText } from '../remote/-card/videoChest/parts';
import { chestView } from '../remote/-card/videoChest/video_chest_view';
import { seasonPass } from '../remote/-passcard/cardbattlepass/prefab/card_battlepass_view';
import albums from './albums';

const shown = (path: string, name: string) => asset('spriteFrame', atlasFrame(path, name));
type Kind = 'main' | 'match';
const pictureOf = (group: number, card: number, kind: Kind = 'match') =>
  shown(`remote/-card/-atlas/-${kind}/-cards/${group}/card_atlas`, `${card}`);

const page = (name: string, children: readonly NodeDraft[]) =>
  node(name, { size: [750, 1334] }, [part(Widget, { left: 0, right: 0, top: 0, bottom: 0 })], children);
const popup = (name: string, children: readonly NodeDraft[]) => page(name, [cloth(), ...children]);

/** A card of the examples. `level` is its number of stars. */
type Known = readonly [group: number, card: number, level: number, colour: number, name: string];
const known: readonly Known[] = [
  [1310201, 8, 2, 1, '找零用纽扣'],
  [1310202, 9, 3, 2, '香到月亮来'],
  [1310202, 7, 2, 2, '汤圆滑一跤'],
  [1310202, 2, 1, 2, '饺子会翻身'],
  [1310205, 9, 5, 5, '许愿轮流来'],
  [1310203, 9, 4, 3, '赢走整面墙'],
  [1310203, 4, 2, 3, '捞鱼捞到月'],
  [1310204, 7, 3, 4, '路灯打拍子'],
  [1310206, 9, 5, 6, '明晚老地方'],
];
const spare: readonly Known[] = [
  [1310201, 1, 1, 1, '擦亮小推车'],
  [1310202, 4, 1, 2, '玉米弹钢琴'],
  [1310203, 2, 1, 3, '气球先投降'],
];
const spares: readonly Known[] = [
  ...spare,
  [1310201, 5, 1, 1, '邻摊送头蒜'],
  [1310202, 1, 1, 2, '串串排好队'],
  [1310202, 3, 1, 2, '面条拉到街尾'],
  [1310203, 3, 2, 3, '飞镖绕个弯'],
  [1310203, 5, 2, 3, '布熊等主人'],
  [1310204, 1, 1, 4, '铁桶也是鼓'],
  [1310204, 3, 2, 4, '喇叭吓跑猫'],
  [1310204, 5, 3, 4, '谱子被风吹'],
  [1310205, 4, 3, 5, '流星抢跑啦'],
  [1310205, 6, 4, 5, '热茶分三杯'],
  [1310206, 1, 1, 6, '扫一地星光'],
];
const missing: readonly Known[] = [
  [1310202, 7, 2, 2, '汤圆滑一跤'],
  [1310202, 9, 3, 2, '香到月亮来'],
  [1310206, 5, 4, 6, '灯笼游过河'],
  [1310206, 6, 4, 6, '谢谢写成信'],
  [1310206, 9, 5, 6, '明晚老地方'],
];
const lookOf = ([group, card, level, colour, name]: Known): CardLook => ({
  level,
  colour,
  name,
  season: true,
  index: `${group % 100}:${card}`,
  picture: pictureOf(group, card),
});

const offers: readonly OfferLook[] = [
  { near: 'best', energy: '60', chosen: true },
  { near: 'better', energy: '80' },
  { near: 'better', energy: '80' },
  { near: 'better', energy: '80' },
  { energy: '100' },
  { energy: '100' },
  { energy: '120' },
  { energy: '120' },
  { energy: '200' },
];
const marketRow = (row: number, choice: readonly OfferLook[]) =>
  node(
    `row_${row + 1}`,
    { size: [COLUMN_WIDTH * 3, MARKET_ROW_HEIGHT] },
    [],
    known
      .slice(row * 3, row * 3 + 3)
      .map((each, i) =>
        offeredCard(`card_${i + 1}`, lookOf(each), choice[row * 3 + i] ?? {}, { at: [(i - 1) * COLUMN_WIDTH, 0] }),
      ),
  );

/** Returns the cards of a group as a fan, with the last card in front. */
function fan(group: number, names: readonly (readonly [string, number])[]): NodeDraft[] {
  const end = { left: [0, 0, 1, 6], right: [0, 0, 1, -6] };
  const count = { left: 0, right: 0 };
  const whole = (i: number, place: Parameters<typeof wholeCard>[2]) =>
    wholeCard(
      `card_${i + 1}`,
      { ...lookOf([group, i + 1, names[i]?.[1] ?? 1, (group % 10) as number, names[i]?.[0] ?? '']), season: true },
      place,
    );
  const behind = names
    .map((_, i) => i)
    .slice(0, -1)
    .reverse()
    .map((i) => {
      const side = (i + 1) % 2 ? 'left' : 'right';
      const out = side === 'left' ? -1 : 1;
      const k = count[side]++;
      const [x = 0, y = 0, scale = 1, angle = 0] = end[side];
      end[side] = [x + out * (70 - 10 * k), y - Math.min(5 * (k + 1), 15), scale - 0.05, angle - out * 4 * k];
      const [toX = 0, toY = 0, size = 1, turn = 0] = end[side];
      return whole(i, { at: [toX, toY], scale: size, angle: turn });
    });
  return [...behind.reverse(), whole(names.length - 1, {})];
}
const stall = [
  ['擦亮小推车', 1],
  ['灯泡试八遍', 1],
  ['招牌写错字', 1],
  ['猫来占摊位', 1],
  ['邻摊送头蒜', 1],
  ['电线打了结', 2],
  ['开张第一单', 2],
  ['找零用纽扣', 2],
  ['夜市开张啦', 3],
] as const;
const INTRO = 'remote/-card/-atlas/-match/-intro/s0002/card_intro';
const season = { scene: shown(INTRO, 'match_bg'), title: shown(INTRO, 'match_end') };
const cell = (made: NodeDraft) => node('cell', { size: [150, 150] }, [], [made]);

const entrance = (id: 2016 | 2017 | 2018): Entrance => ({
  icon: `icon_client_btn_${id}`,
  title: `icon_client_btn_title_${id}`,
});

const columns = functionParts(
  [
    ...([2016, 2017, 2018] as const).map(entrance),
    { spine: ['BallIcon', 'Icon'], title: 'icon_client_btn_title_2033' },
  ],
  [
    { spine: ['Pass', 'animation'], title: 'icon_activity_title_28_1010', dot: true },
    { spine: ['Advertisement', 'icon1'], title: 'icon_client_btn_title_2019' },
    { spine: ['Box', 'animation'], title: 'icon_client_btn_title_2020' },
    { spine: ['card_market', 'an'], time: ['2', 'd', '13', 'h'] },
  ],
);
// Hides the buttons that fold the columns of entrances.
for (const name of ['left_btn_list$Widget', 'right_btn_list'])
  for (const list of columns) Object.assign(find(find(list, name), 'click_btn').data, { inactive: true });

const gifts: readonly GiftLook[] = [
  { card: lookOf(spares[7] as Known), title: '[3-5]套圈有奖', season: '夜市开张啦', state: 'waiting' },
  {
    card: {
      level: 4,
      colour: 1,
      name: '灯一亮是家',
      index: '1:6',
      picture: pictureOf(1310001, 6, 'main'),
    },
    title: '[1-6]搬家第一天',
    state: 'waiting',
  },
  { card: lookOf([1310103, 9, 4, 3, '鲸鱼打喷嚏']), title: '[3-9]海底邻居', season: '海边的夏天', state: 'over' },
  {
    card: lookOf(spares[9] as Known),
    title: '[4-3]巷口乐队',
    season: '夜市开张啦',
    state: 'sent',
    friend: ['爱睡觉的小面包同学', '38'],
  },
  {
    card: lookOf(spare[0] as Known),
    title: '[1-1]小推车出发',
    season: '夜市开张啦',
    state: 'sent',
    friend: ['团团', '9'],
  },
];
const exchangeRow = (look: GiftLook, i: number): NodeDraft =>
  node(`gift_${i + 1}`, { at: [0, -GIFT_ROW_SIZE[1] * (i + 0.5)], size: GIFT_ROW_SIZE }, [], giftRow(look));
const seaside = ['漂流瓶的信', '咪咪的冰摊', '海底邻居', '沙滩运动会', '海上看烟花', '夏天的尾巴'];

const good = (name: Parameters<typeof frame>[0], amount = 1) => ({ icon: frame(name), amount });
const passRows = [
  [[good('res_1', 20)], [good('res_1', 60), good('res_2', 10)]],
  [[good('cards')], [good('cards', 2)]],
  [[good('res_2', 5)], [good('res_1', 80)]],
  [[good('res_1', 25)], [good('cards', 2), good('res_2', 15)]],
  [[good('gift')], [good('gift', 2)]],
  [[good('cards')], [good('res_1', 100)]],
  [[good('res_2', 10)], [good('cards', 3)]],
].map(([normal = [], high = []], i) =>
  twoTrackRow(
    `row_${i + 1}`,
    {
      level: i + 1,
      reached: i < 4,
      current: i === 3,
      progress: i < 3 ? 1 : i === 3 ? 0.35 : 0,
      normal: { gifts: normal, state: i < 3 ? 'done' : i === 3 ? 'ready' : 'locked' },
      high: { gifts: high, state: 'locked' },
    },
    { at: [0, -LEVEL_ROW.height * i] },
  ),
);

export default {
  collected: popup(
    'collected',
    collectedParts({
      group: '小推车出发',
      cards: fan(1310201, stall),
      lights: [0, 1, 2].map(() => cell(collected.light())),
      icons: (['res_1', 'res_2', 'gift'] as const).map((name) => cell(collected.icon(name))),
      counts: ['60', '10', '1'].map((amount) => cell(collected.count(amount))),
    }),
  ),
  introduceMain: popup('introduceMain', introduceParts()),
  introduceSeason: popup('introduceSeason', introduceParts({ shows: 'season', ...season })),
  settlement: popup('settlement', introduceParts({ shows: 'over', ...season })),
  booklet: popup('booklet', bookletParts()),
  bookletEnd: popup('bookletEnd', bookletParts(2)),
  keep: popup('keep', [keep]),
  refresh: popup('refresh', [refresh]),
  chest: popup('chest', [
    chestView(
      [{ pays: 'video' } as const, { season: false, pays: 'diamond' } as const].map((look) =>
        node('offer', { size: [252, 392] }, [], chestItem(look)),
      ),
      [{ pays: 'video' } as const, { season: false, pays: 'diamond' } as const].map((look) =>
        node('offer', { size: [252, 392] }, [], chestText(look)),
      ),
    ),
  ]),
  cardGift: popup(
    'cardGift',
    giftParts([
      node('reward', { size: [144, 164] }, [], giftReward('res_1', 'x100')),
      node('reward', { size: [144, 164] }, [], giftReward('res_2', 'x30')),
      node('reward', { size: [144, 164] }, [], giftReward('cards', 'x5')),
    ]),
  ),
  cardEntrances: page('cardEntrances', [albums.album, ...columns]),
  wish: page('wish', wishParts({ target: 2, luck: 64, materials: spare.map(lookOf) })),
  give: page('give', [ground, ...giveParts({ card: { ...lookOf(missing[4] as Known), count: 2 } })]),
  giveHidden: page('giveHidden', [ground, ...giveParts({ hidden: true })]),
  get: popup('get', getParts(lookOf(missing[2] as Known))),
  exchange: popup('exchange', [exchangeView(gifts.map(exchangeRow), [])]),
  exchangeIn: popup('exchangeIn', [
    exchangeView(
      [],
      gifts
        .slice(3)
        .map((each) => ({ ...each, state: 'received' as const }))
        .map(exchangeRow),
      true,
    ),
  ]),
  cardHistory: page('cardHistory', [
    ...oldPage('往季卡册', [
      ...(['s0003', 's0002', 's0001'] as const).map((id, i) =>
        pastSeason(
          id,
          {
            name: ['山里的冬天', '夜市开张啦', '海边的夏天'][i] ?? '',
            owned: [31, 54, 47][i] ?? 0,
            cover: shown('remote/-card/-atlas/-history/cell_0/cell_atlas', id),
          },
          [(i - 1) * COLUMN_WIDTH, -SEASON_ROW_HEIGHT / 2],
        ),
      ),
    ]),
  ]),
  historyGroups: page(
    'historyGroups',
    oldPage('往季卡组', [
      node(
        'season',
        { at: [0, -GROUPS_ROW_HEIGHT / 2] },
        [],
        [
          ...seasonTitle('海边的夏天'),
          ...seaside.map((name, i) => {
            const look = {
              name,
              season: true,
              owned: [9, 9, 9, 7, 8, 5][i] ?? 0,
              state: i < 3 ? ('done' as const) : ('open' as const),
              energy: '',
              cover: shown('remote/-card/-atlas/-match/-cover/s0001/cover_atlas', `${1310101 + i}`),
            };
            return node(
              `group_${i + 1}`,
              {
                at: [((i % 3) - 1) * COLUMN_WIDTH, GROUPS_ROW_HEIGHT / 2 - 230 - Math.floor(i / 3) * GROUP_ROW_HEIGHT],
              },
              [],
              [
                ...groupPieces.content(look).filter(({ data }) => data.name !== 'icon_tili'),
                groupPieces.icon(look),
                ...groupPieces.top(look),
                groupPieces.name(look),
                groupPieces.progress(look),
              ],
            );
          }),
        ],
      ),
    ]),
  ),
  cardPass: page('cardPass', twoTrackParts({ ...seasonPass, shown: { level: 5, points: [94, 120], rows: passRows } })),
  passRules: popup('passRules', [passRules]),
  cardOrders: page('cardOrders', [
    node(
      'main',
      { at: [-200, 200] },
      [],
      [
        cells.main_card_task_bottom,
        node('top', { at: [0, 7] }, [], [cells.main_card_task_top]),
        ...[-36, 36].map((x, i) => node(`want_${i + 1}`, { at: [x, 7] }, [], [neededItem(`want_${i + 1}`)])),
      ],
    ),
    node('locked', { at: [60, 200] }, [], [cells.main_card_task_mask]),
    node(
      'season',
      { at: [-200, -40] },
      [],
      [
        cells.match_card_task_bottom,
        cells.match_card_task_spine,
        node('countdown', { at: [0, -64] }, [], [cells.match_card_task_countdown]),
      ],
    ),
  ]),
  wishEmpty: page('wishEmpty', wishParts()),
  wishSpare: page('wishSpare', [
    ...wishParts({ raised: true }),
    ...matParts({
      chosen: 2,
      slots: [slot('slot_1', lookOf(spares[0] as Known)), slot('slot_2', lookOf(spares[3] as Known)), slot('slot_3')],
      cards: spares.map((each, i) =>
        spareCard(`card_${i + 1}`, { ...lookOf(each), count: (i * 5) % 4 }, i === 0 || i === 3 ? 1 : 0, [
          ((i % 4) - 1.5) * MAT_CELL_SIZE[0],
          -100 - Math.floor(i / 4) * MAT_CELL_SIZE[1],
        ]),
      ),
    }),
  ]),
  wishTarget: popup(
    'wishTarget',
    selectParts({
      chosen: true,
      areas: [
        shownArea('area_1', '烟火小吃街', missing.slice(0, 2).map(lookOf), { at: [0, 0] }),
        shownArea(
          'area_2',
          '最后一盏灯',
          missing.slice(2).map((each, i) => ({ ...lookOf(each), chosen: i === 2 })),
          { at: [0, -350] },
        ),
      ],
    }),
  ),
  wishGranted: popup(
    'wishGranted',
    wishResult(true, [wholeCard('card', { ...lookOf(missing[4] as Known), isNew: true })]),
  ),
  wishRecords: popup('wishRecords', [
    recordView(
      missing.map((each, i) =>
        node(
          `record_${i + 1}`,
          { size: [618, 192] },
          [],
          recordParts({
            time: `2026-3-${28 - i * 3} ${20 - i}:0${i + 2}:41`,
            given: [
              [1, '1-1', '擦亮小推车'],
              [i > 1 ? 3 : 1, '2-4', '玉米弹钢琴'],
              [i === 3 ? 5 : 2, '3-4', '捞鱼捞到月'],
            ],
            got: lookOf(each),
            granted: i === 1,
          }),
        ),
      ),
    ),
  ]),
  wishNoRecords: popup('wishNoRecords', [recordView([])]),
  wishRules: popup('wishRules', [wishRules]),
  cardMarket: page(
    'cardMarket',
    marketParts({
      rows: [0, 1, 2].map((row) => marketRow(row, offers)),
      cards: 1,
      groups: 1,
      energy: 60,
    }),
  ),
  marketClosed: page('marketClosed', marketParts({ closed: true })),
  bought: popup(
    'bought',
    boughtParts(
      known
        .slice(0, 3)
        .map((each, i) => offeredCard(`card_${i + 1}`, lookOf(each), {}, { at: [(i - 1) * COLUMN_WIDTH, 0] }, true)),
    ),
  ),
};
