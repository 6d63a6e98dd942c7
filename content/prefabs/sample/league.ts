// The league in grade 5. The player is in fourth place.
import { Widget } from '#engine/components/Widget';
import { NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { leaguePage } from '../kit/league';
import { type MainPicture, mainIcon } from '../kit/main';
import { picture } from '../kit/picture';
import { levelBadge, statusPill } from '../kit/status';
import { text, type } from '../kit/text';

const page = leaguePage('league', {
  grade: 5,
  time: '2天 4时',
  goal: '再得 32 颗星，就能晋级',
  people: [
    { rank: 1, name: '拾光', head: 'dog', value: '746', box: 1, line: '郁金香' },
    { rank: 2, name: '一只饭团', head: 'lion', value: '721', box: 2, line: '郁金香' },
    { rank: 3, name: '毛豆妈妈', head: 'cat', value: '562', box: 3, line: '巅峰榜 No.86' },
    { rank: 4, name: '小满', head: 'rabbit', value: '531', box: 4, line: '郁金香', mine: true, zone: 2 },
    { rank: 5, name: '捡到樱桃', head: 'fox', value: '512', box: 4, line: '郁金香' },
    { rank: 6, name: '土豆丝', head: 'pig', value: '377', box: 4, line: '郁金香' },
    { rank: 7, name: '麦田', head: 'bear', value: '264', box: 4, line: '郁金香' },
  ],
  me: { rank: 4 },
});

const status = node(
  'status',
  { at: [0, 667], size: [750, 0] },
  [part(Widget, { top: 0, horizontalCenter: 0 })],
  [
    levelBadge('level', '19', { at: [-322, -42] }),
    statusPill('energy', { width: 180, icon: 'res_1', amount: '86', limit: '/100', plus: true, at: [-164, -40] }),
    statusPill('star', { width: 140, icon: 'res_0', amount: '24', at: [48, -40] }),
    statusPill('diamond', { width: 178, icon: 'res_2', amount: '138', plus: true, at: [262, -40] }),
  ],
);

const tabs: readonly (readonly [name: string, icon: MainPicture])[] = [
  ['杯赛', 'icon_cup'],
  ['小屋', 'icon_build'],
  ['合成', 'icon_board'],
  ['卡册', 'icon_card'],
  ['排行', 'icon_rank'],
];
const bar = node(
  'tab_bar',
  { at: [0, -603], size: [750, 128] },
  [part(Widget, { bottom: 0, horizontalCenter: 0 })],
  [
    picture('ground', 'tabbar', { size: [1500, 138] }, { tiled: true }),
    picture('indicator', 'card', { at: [270, -2], size: [210, 180] }),
    ...tabs.flatMap(([name, icon], i) => {
      const own = i === 4;
      const x = own ? 270 : -307 + i * 135;
      return [
        mainIcon(`icon_${i}`, own ? 78 : 64, icon, { at: [x, own ? 28 : 2] }),
        text(`text_${i}`, name, {
          ...type.name,
          size: own ? 30 : 24,
          color: own ? color.coral7 : color.ink9,
          at: [x, own ? -37 : -46],
        }),
      ];
    }),
  ],
);

export default new NodeDraft(page.data, page.parts, [...page.children, status, bar]);
