import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { button, helpButton, press } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { confetti } from '../../../../../kit/clips';
import { scroll } from '../../../../../kit/lists';
import { hollow, panel } from '../../../../../kit/panels';
import { clock } from '../../../../../kit/people';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { hearts, riverside } from '../../../../../kit/riverside';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const art = artOf('remote/-activity/-lover/common/texture');
const [WIDTH, HEIGHT] = [702, 970];
const at = within(WIDTH, HEIGHT);
const number = { ...type.number, size: 46, color: color.coral7 } as const;

/** A message in the window: a heading and a text, with the nodes `shown` between them. */
const told = (name: string, head: string, words: string, shown: readonly NodeDraft[] = [], active = false): NodeDraft =>
  node(
    name,
    { at: at(351, 660), active },
    [],
    [
      text('head', head, { ...type.heading, at: [0, shown.length ? 72 : 26] }),
      ...shown,
      text('words', words, { ...type.body, at: [0, shown.length ? -76 : -30], width: 560 }),
    ],
  );

/** The message if the player has won, with light and confetti. */
const won = (name: string, head: string, words: string, shown: readonly NodeDraft[] = []): NodeDraft => {
  const { data, children } = told(name, '', words, shown);
  return node(
    name,
    data,
    [],
    [
      picture('shine', 'glow', { size: [620, 330], at: [0, 10] }, { tint: color.gold3 }),
      ...children,
      text('won', head, { ...type.ribbon, size: 46, on: 'gold', at: [0, shown.length ? 78 : 30], width: 560 }),
      confetti('paper', { at: [0, 40] }, { playOnLoad: true }),
    ],
  );
};

/**
 * A QR code with which the player contacts the support team, to get a large reward. Without a code, the picture of a
 * present is visible.
 */
const contact = (name: string): readonly NodeDraft[] => {
  const code = [
    node('image', { size: [112, 112], active: false }, [part(Sprite), press()]),
    text('save_hint', '点图片，存进相册', { ...type.hint, color: color.ink7, at: [0, -106], active: false }),
  ];
  return [icon('present', 96, { at: [0, -4] }, 'gift'), node(name, { at: [0, -2] }, [lookUp(code)], code)];
};

/** The raffle window: the player's tickets, the time until the draw, and its result. */
export default dialog(
  'lover_raffle_view',
  {
    title: '河边抽奖',
    width: WIDTH,
    height: HEIGHT,
    assets: { prefabs: [asset('prefab', 'remote/-activity/-lover/raffle/prefab/raffle_item')] },
  },
  [
    hollow(
      'stage',
      { at: at(351, 200), size: [606, 250] },
      riverside(
        hearts([
          [-100, 92, 40],
          [108, 84, 34],
        ]),
      ),
    ),
    button('btn', '去攒奖券', { size: 'L', width: 360, labelName: 'btn_label', at: [0, 120 - HEIGHT / 2] }),
    helpButton('rule_btn', { at: at(70, 70) }),
    node(
      'count_down_node',
      { at: at(351, 366) },
      [],
      [
        text('timer_label', '还能攒奖券', { ...type.body, align: 'right', at: [-20, 0] }),
        clock('clock', '已结束', { at: [90, 0] }),
      ],
    ),
    text('time_end', '已经开奖啦', { ...type.name, at: at(351, 366), active: false }),
    node(
      'check_btn',
      { at: at(206, 470), size: [286, 130], touch: [286, 130] },
      [press()],
      [
        hollow('mine', { size: [286, 130] }),
        art.picture('ticket', 'ticket', { at: [-86, 4], scale: 0.9 }),
        text('self_ticket_num', '5', { ...number, at: [46, 20] }),
        text('mine_words', '我的奖券 ›', { ...type.body, at: [46, -28] }),
      ],
    ),
    hollow('all', { at: at(496, 470), size: [286, 130] }, [
      picture('people', 'heart', { at: [-92, 4], size: [66, 66] }),
      text('all_ticket_num', '1204', { ...number, at: [40, 20] }),
      text('all_words', '大家的奖券', { ...type.body, at: [40, -28] }),
    ]),
    told(
      'reward_node',
      '抽中了，每张奖券都送',
      '奖券越多，越容易抽中',
      [
        icon('energy', 92, { at: [-48, -2] }, 'res_1'),
        text('each_num', '×20', { ...number, size: 52, color: color.gold9, align: 'left', at: [8, -2] }),
      ],
      true,
    ),
    won('third_reward', '抽中啦！奖品都是你的', '', [
      icon('third_reward_icon', 104, { at: [-56, -10] }, 'res_1'),
      text('tili_num', '×100', { ...number, size: 60, color: color.gold9, align: 'left', at: [6, -10] }),
    ]),
    won('first_reward', '抽中一等奖啦！', '请联系客服领取', contact('first_code')),
    won('second_reward', '抽中二等奖啦！', '请联系客服领取', contact('second_code')),
    told('no_reward', '这次没抽中', '谢谢你来约会，下次再一起玩'),
    node(
      'raffle_content',
      // Below "check_btn", which also closes the list.
      { at: at(351, 664), active: false },
      [],
      // The last visible row is cut off, to show that the list can be scrolled.
      [panel('list_ground', { size: [620, 256] }), scroll('ScrollView', { at: [0, 6], size: [520, 192], gap: 8 })],
    ),
  ],
);
