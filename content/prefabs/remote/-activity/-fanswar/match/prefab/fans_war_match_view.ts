import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { StencilMask } from '#engine/components/StencilMask';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { LabelChangeAnimation } from '#framework/widgets/LabelChangeAnimation';
import { progressBar } from '../../../../../kit/bars';
import { button, press, roundButton } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { chip, tag } from '../../../../../kit/marks';
import { card, tray } from '../../../../../kit/panels';
import { icon, picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { starArt as art, crowd, stars } from '../../../../../kit/stars';
import { text, type } from '../../../../../kit/text';

const at = within(750, 960);

// ---- progress to the player's next title

const HONOUR_SIZE = [702, 132] as const;
const honour = card('honor_progress_panel', { at: at(375, 100), size: HONOUR_SIZE }, [
  tag('title_tag', '小有名气', { at: [-256, 26], width: 156 }),
  text('next_leftfans_num', '再来 320 位粉丝升头衔', { ...type.body, align: 'left', at: [-164, 26], width: 300 }),
  progressBar('accum_fans_progress', {
    width: 460,
    at: [-106, -26],
    progress: 0.4,
    label: '280/600',
    labelName: 'honor_label',
  }),
  node(
    'reward_item',
    { at: [178, 2], size: [96, 96] },
    [sprite('want', { size: [96, 96] })],
    [
      icon('reward_icon', 72, { at: [0, 4] }),
      text('reward_amount', 'x15', { ...type.amount, size: 26, at: [18, -32] }),
    ],
  ),
  node(
    'icon_road',
    { at: [286, 4], size: [88, 96], touch: [104, 120] },
    [press()],
    [
      picture('face', 'round-gold', { size: [84, 96] }),
      art.picture('trophy', 'trophy', { at: [0, 6], scale: 0.6 }),
      text('road_words', '大道', { ...type.name, size: 22, on: 'gold', at: [0, -40] }),
    ],
  ),
]);

// ---- the stage with both singers

const STAGE_SIZE = [690, 500] as const;

function singer(side: 'player' | 'ai', x: number, title: string): readonly NodeDraft[] {
  return [
    stars(`${side}_anchor`, { at: [x, -168], scale: side === 'ai' ? [-1.25, 1.25] : 1.25 }, side === 'ai' ? 2 : 1),
    chip(`${side}_honor`, title, {
      words: true,
      width: 176,
      height: 46,
      at: [x, 208],
      labelName: `${side}_honor_label`,
    }),
    text(`${side}_label1`, '粉丝总数1200', {
      ...type.name,
      size: 24,
      on: side === 'ai' ? 'blue' : 'coral',
      at: [x, 164],
      width: 260,
    }),
  ];
}

const BAR_WIDTH = 640;
const tug = node(
  'round_bar',
  { at: [0, -206], size: [BAR_WIDTH + 12, 56] },
  [sprite('bar-track', { size: [BAR_WIDTH + 12, 56] })],
  [
    node('round_player_prog', { at: [-BAR_WIDTH / 2, 0], anchor: [0, 0.5], size: [240, 44] }, [
      sprite('pill', { size: [240, 44] }, { tint: 0xff8db0 }),
    ]),
    node('round_ai_prog', { at: [BAR_WIDTH / 2, 0], anchor: [1, 0.5], size: [160, 44] }, [
      sprite('pill', { size: [160, 44] }, { tint: 0x7cc1ff }),
    ]),
    art.picture('player_particle', 'fan', { at: [240 - BAR_WIDTH / 2, 6], scale: 0.8 }),
    art.picture('ai_particle', 'rivals_fan', { at: [BAR_WIDTH / 2 - 160, 6], scale: 0.8 }),
    text('player_fans_num', '240', {
      ...type.number,
      size: 30,
      on: 'amount',
      align: 'left',
      at: [32 - BAR_WIDTH / 2, 0],
    }),
    text('ai_fans_num', '160', { ...type.number, size: 30, on: 'amount', align: 'right', at: [BAR_WIDTH / 2 - 32, 0] }),
  ],
);

const fighting = node(
  'fighting_panel',
  {},
  [],
  [
    ...singer('ai', 200, '人气新星'),
    node(
      'middle',
      { at: [0, 20] },
      [],
      [
        picture('middle_glow', 'glow', { size: [260, 260] }, { tint: color.gold3, additive: true }),
        text('versus', 'VS', { ...type.number, size: 76, on: 'gold' }),
      ],
    ),
    node(
      'move_layer',
      { at: [0, -126] },
      [],
      [
        picture('left_ground', 'chip', { size: [144, 66] }),
        text('left_words', '还没选边', { ...type.least, color: color.white, at: [0, 17] }),
        text('left_fans_num', '400', { ...type.number, size: 32, color: color.white, at: [0, -11] }, [
          part(LabelChangeAnimation),
        ]),
      ],
    ),
    tug,
  ],
);

const matching = node(
  'matching_panel',
  { active: false },
  [],
  [
    node(
      'searching',
      { at: [182, 10] },
      [],
      [
        picture('search_ground', 'disc', { size: [170, 170] }, { tint: color.milk1 }),
        text('search_sign', '?', { ...type.number, size: 120, color: color.wood5, at: [0, 4] }),
      ],
    ),
    text('search_words', '对手正在赶来……', { ...type.name, size: 28, on: 'blue', at: [182, -116] }),
    chip('next_pool', '这一场有 1000 位粉丝', {
      words: true,
      width: 330,
      height: 54,
      at: [0, -206],
      labelName: 'fans_num',
    }),
  ],
);

// Details about the player. They appear after a tap on `basic_info_btn`.
const info = card('info_root', { at: [-166, 24], size: [330, 236], active: false }, [
  text('name', '小熊店长', { ...type.name, size: 30, at: [0, 78], width: 290 }),
  text('total_fans', '粉丝 1200', { ...type.body, at: [0, 28] }),
  text('total_rounds', '上台 3 场', { ...type.body, at: [0, -22] }),
  text('win_rounds', '赢了 2 场', { ...type.body, at: [0, -72] }),
]);

const stage = tray('round_layer', { at: at(375, 466), size: [714, 524] }, [
  node(
    'round_view',
    { size: STAGE_SIZE },
    [part(StencilMask)],
    [
      art.picture('ai_bg', 'theirs', { size: [720, 540] }),
      art.picture('player_bg', 'mine', { size: [720, 540], at: [-345, 0] }),
    ],
  ),
  ...singer('player', -200, '小有名气'),
  matching,
  fighting,
  node('circle_vfx', { at: [-200, -20], active: false }, [
    part(Skeleton, { data: asset('spine', 'remote/-activity/-fanswar/common/spine/circle_vfx') }),
  ]),
  art.picture('huangguan', 'crown', { at: [-200, 104], scale: 0 }),
  roundButton('basic_info_btn', 'sign-menu', { side: 64, at: [-60, 204] }),
  node('mask', { size: [750, 1624], active: false }, [press()]),
  info,
]);

// ---- reward for winning the round

const bonus = card('bonus', { at: at(375, 800), size: [702, 84] }, [
  art.picture('bonus_crown', 'crown', { at: [-290, 4], scale: 0.5 }),
  text('reward_fans_num', '赢下这一场，再送 100 位粉丝', { ...type.name, size: 28, at: [20, 2], width: 520 }),
]);

const visitors = crowd(
  Array.from({ length: 10 }, (_, i) => (i - 4.5) * 68),
  { at: at(375, 908) },
);
const over = [
  node(
    'gain',
    { at: [0, 120], active: false },
    [part(Opacity)],
    [text('gain_label', '+100', { ...type.number, size: 90, on: 'gold' })],
  ),
  node(
    'level_up',
    { at: [0, -300], active: false },
    [part(Opacity)],
    [
      picture('level_glow', 'glow', { size: [620, 320] }, { tint: color.gold3, additive: true }),
      text('level_words', '头衔升级！', { ...type.ribbon, size: 72, on: 'gold' }),
    ],
  ),
];

export default eventPage('fans_war_match_view', {
  title: '粉丝见面会',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  cloth: false,
  behind: scenery({ art: art, floor: 0x9a4fa6, ceiling: [[0x7b4fc0, 14]] }),
  options: { hideWhenClickMask: false },
  body: [honour, stage, bonus, visitors],
  foot: [
    button('go_btn', '去合成', { size: 'L', width: 360, at: [0, 78] }),
    roundButton('three_pack', 'gift', { color: 'gold', side: 92, at: [-270, 84], active: false }),
  ],
  over,
});
