// Buttons, switches and other common parts from prefabs/kit, on two pages.
import { type NodeDraft, node } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from '../kit/bars';
import { orderCard, producerTile, tile } from '../kit/board';
import { type ButtonColor, button, closeButton, helpButton, link, priceButton, roundButton } from '../kit/buttons';
import { onOff, tabs, tickBox } from '../kit/choices';
import { bubble, chip, countDot, redDot, speech, tag, toast } from '../kit/marks';
import { card, hollow, line, offer, readyCard, ribbon, tray } from '../kit/panels';
import { avatar, clock } from '../kit/people';
import { type Frame, icon, picture } from '../kit/picture';
import { within } from '../kit/place';
import { rewardCell, stepReward } from '../kit/rewards';
import { levelBadge, statusPill } from '../kit/status';
import { text, type } from '../kit/text';

const at = within(750, 1334);
const paper = (children: readonly NodeDraft[]) =>
  node(
    'sheet',
    { size: [750, 1334] },
    [],
    [picture('ground', 'white', { size: [750, 2000] }, { tint: color.milk1 }), ...children],
  );

const rows: readonly (readonly [ButtonColor, string, string, string, Frame])[] = [
  ['green', '领取', '完成', '升级', 'sign-back'],
  ['blue', '前往', '查看', '赠送', 'sign-plus'],
  ['red', '放弃', '拒绝', '删除', 'sign-close'],
  ['gold', '购买', '礼包', '出售', 'sign-check'],
  ['grey', '已领完', '未开启', '等待', 'sign-wait'],
];
const rounds = ['blue', 'gold', 'red', 'green', 'grey'] as const;

const buttons = rows.flatMap(([shade, large, middle, small, sign], row) => {
  const y = 84 + row * 118;
  return [
    button(`${shade}_large`, large, { color: shade, size: 'L', at: at(165, y) }),
    button(`${shade}_middle`, middle, { color: shade, at: at(406, y - 1) }),
    button(`${shade}_small`, small, { color: shade, size: 'S', at: at(592, y - 1) }),
    roundButton(`${shade}_round`, sign, { color: rounds[row] ?? 'blue', at: at(711, y - 5) }),
  ];
});

const rank = (name: string, y: number, player: string, score: string, head: Frame, place: string, mine = false) =>
  (mine ? readyCard : hollow)(name, { at: at(389, y), size: [660, mine ? 92 : 88] }, [
    mine
      ? text('place', place, { ...type.number, size: 32, color: color.ink7, at: [-286, 4] })
      : icon('place', 66, { at: [-286, 2] }, place === '1' ? 'place_1' : 'place_2'),
    icon('head', 72, { at: [-200, 3] }, head),
    text('player', player, { ...type.name, align: 'left', at: [-144, 3] }),
    icon('cup', 44, { at: [122, 3] }, 'trophy'),
    text('score', score, { ...type.number, align: 'left', at: [150, 3] }),
    icon('prize', 62, { at: [281, 3] }, mine ? 'gift' : 'envelope'),
  ]);

export const first = paper([
  ...buttons,
  onOff('switch', { at: at(92, 668) }),
  picture('switch_on', 'switch-on', { at: at(216, 668) }),
  progressBar('bar', { width: 250, progress: 0.6, label: '60/100', at: at(417, 668) }),
  redDot('dot', { at: at(582, 668) }),
  countDot('count', '3', { at: at(634, 668) }),
  countDot('counts', '99+', { at: at(702, 668) }),
  tabs('tabs', ['本周', '好友', '地区'], { at: at(309, 764) }),
  card('list', { at: at(389, 960), size: [700, 328] }),
  rank('first', 860, '狮子阿金', '9,860', 'head/lion', '1'),
  rank('second', 958, '团团', '8,215', 'head/panda', '2'),
  rank('mine', 1058, '兔小满（我）', '3,040', 'head/rabbit', '12', true),
  priceButton('diamonds', '120', { icon: 'res_2', color: 'blue', width: 190, at: at(135, 1182) }),
  priceButton('money', '￥6.00', { width: 170, at: at(333, 1182) }),
  chip('clock', '02:13:45', { icon: 'clock', at: at(510, 1180) }),
  speech('speech', '给我吗？', { width: 138, tail: 0, at: at(671, 1178) }),
  toast('toast', '棋盘满了，先合成几个吧', { at: at(390, 1282) }),
]);

export const second = paper([
  levelBadge('level', '23', { at: at(52, 47) }),
  statusPill('energy', { icon: 'res_1', amount: '86', limit: '/100', plus: true, width: 186, at: at(210, 40) }),
  statusPill('stars', { icon: 'res_0', amount: '128', width: 142, at: at(406, 40) }),
  statusPill('diamonds', { icon: 'res_2', amount: '2,450', plus: true, width: 160, at: at(610, 40) }),
  ribbon('ribbon', '设置', { at: at(230, 150) }),
  closeButton({ at: at(500, 150) }),
  helpButton('help_btn', { at: at(590, 150) }),
  helpButton('small_help_btn', { side: 44, at: at(670, 150) }),
  orderCard('ready', { ready: true, at: at(110, 330) }),
  orderCard('waiting', { itemCount: 3, head: 'head/fox', amount: '5', at: at(330, 330) }),
  orderCard('one', { itemCount: 1, head: 'head/bear', amount: '8', at: at(560, 330) }),
  tray('tray', { at: at(180, 540), size: [316, 220] }, [
    ...[0, 1, 2, 3, 4, 5].map((i) =>
      i === 1
        ? producerTile('producer', '5', { at: [0, 50] })
        : tile('tile', i % 2 === 0, { at: [(i % 3) * 96 - 96, i < 3 ? 50 : -46] }),
    ),
    picture('select', 'select', { at: [-96, 50] }),
  ]),
  rewardCell('reward', { icon: 'res_2', amount: '×30', at: at(440, 540), size: [136, 146] }),
  stepReward('over', 'over', { at: at(570, 540) }, 'res_1'),
  stepReward('next', 'next', { at: at(670, 540) }, 'gift'),
  offer('offer', { at: at(200, 770), size: [340, 180] }, [
    text('offer_name', '体力礼包', { ...type.heading, color: color.white, on: 'plum', align: 'left', at: [-146, 54] }),
    priceButton('offer_btn', '￥6', { size: 'S', at: [80, -30] }),
  ]),
  card('row', { at: at(560, 720), size: [340, 88] }, [
    icon('row_icon', 56, { at: [-126, 4] }, 'gear'),
    text('row_label', '设置', { ...type.name, align: 'left', at: [-76, 4] }),
    picture('row_next', 'sign-next', { at: [136, 4] }, { tint: color.milk4 }),
  ]),
  tickBox('agree', { at: at(420, 826) }),
  text('agree_label', '已阅读并同意', { ...type.body, align: 'left', at: at(456, 824) }),
  link('privacy', '《隐私政策》', { align: 'left', at: at(600, 824) }),
  line('line', 700, { at: at(375, 900) }),
  bubble('price', { width: 108, tail: 0, at: at(90, 970) }, [
    icon('star', 52, { at: [-20, 3] }, 'res_0'),
    text('amount', '5', { ...type.number, at: [26, 4] }),
  ]),
  tag('speaker', '糯米', { at: at(230, 960) }),
  tag('here', '在这里', { color: 'mint', at: at(360, 960), width: 130 }),
  tag('closed', '3-4.', { color: 'grey', at: at(490, 960) }),
  button('other_login', 'Apple 登录', { color: 'ink', width: 240, at: at(150, 1216) }),
  avatar('avatar', 96, { at: at(640, 964) }),
  clock('time', '已结束', { at: at(360, 1290) }),
  button('build', '布置', { size: 'L', icon: 'res_0', width: 320, at: at(190, 1100) }),
  ...Object.entries(type).map(([name, style], i) =>
    text(`type_${name}`, name === 'number' || name === 'amount' ? '12,345' : '野餐小铺', {
      ...style,
      ...(name === 'dim' && { color: color.ink5 }),
      at: at(470 + (i % 2) * 176, 1050 + (i >> 1) * 52),
    }),
  ),
]);
