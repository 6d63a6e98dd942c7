import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { SpineExtender } from '#framework/widgets/SpineExtender';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button, press, touch } from '../../../../../kit/buttons';
import { lookUp } from '../../../../../kit/cells';
import { eventPage } from '../../../../../kit/event';
import { avatar } from '../../../../../kit/people';
import { icon, inline, picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-halloween/activity';
const art = artOf(`${FOLDER}/textures/halloween_activity`);
const at = within(750, 960);
const POT_POSITION = at(375, 356);

/** A reward in a small cell with a caption below. */
const prize = (name: 'last' | 'join', words: string): NodeDraft =>
  node(
    `${name}_prize`,
    { size: [104, 116] },
    [sprite('reward', { size: [104, 116] })],
    [
      icon('icon', 60, { at: [0, 14] }),
      text(`${name}_count`, 'x4', { ...type.number, size: 26, at: [0, -26], width: 84 }),
      picture('told', 'chip', { at: [0, -62], size: [116, 34] }, {}, [
        text('words', words, { ...type.least, color: color.white, width: 104 }),
      ]),
    ],
  );

/** The boxes with the rewards for the four places of the match. */
const boxes = node(
  'reward',
  { at: at(72, 356) },
  [],
  [1, 2, 3, 4].map((place) =>
    node(
      `icon_spacebox_${place}`,
      { ...touch, at: [0, 242 - place * 98], size: [92, 88] },
      [art.sprite(`box_${place as 1}`), press()],
      [
        picture('sign', 'disc', { at: [-34, 26], size: [40, 40] }, {}, [
          text('place', String(place), { ...type.number, size: 28, at: [0, 1] }),
        ]),
      ],
    ),
  ),
);

const lastHit = node('last', { at: at(682, 300) }, [], [node('last_bg', {}, [], [prize('last', '最后一棒')])]);

const seats = [1, 2, 3, 4].map((chair) => {
  const children = [
    art.picture('drum', `drum_${chair as 1}`),
    picture('self', 'glow', { at: [0, 62], size: [190, 190], active: false }, { tint: color.gold3, additive: true }),
    avatar('avatar', 100, { at: [0, 64] }),
    picture('unknown', 'disc', { at: [0, 64], size: [92, 92], active: false }, { tint: color.milk4 }, [
      text('nobody', '?', { ...type.name, size: 48, color: color.white, at: [0, 2] }),
    ]),
    node(
      'portrait',
      { at: [0, 64], size: [100, 100], active: false },
      [],
      [picture('ring', 'disc', { size: [108, 108] }), node('icon', { size: [98, 98] }, [part(Sprite)])],
    ),
    node(
      'rank',
      { at: [-46, 104], active: false },
      [],
      [
        picture('medal', 'medal-gold', { size: [50, 52] }),
        text('rank_label', '1', { ...type.number, size: 28, on: 'gold', at: [0, 2] }),
      ],
    ),
    picture('hits', 'pill', { at: [0, -36], size: [104, 44] }, {}, [
      art.picture('stick', 'stick', { at: [-30, 2], size: [46, 46] }),
      text('score', '0', { ...type.number, size: 32, at: [14, 1], width: 56 }),
    ]),
    text('name', '', { ...type.player, size: 24, color: color.white, at: [0, -82], width: 164 }),
  ];
  return node(`seat_${chair}`, { at: [-534 + chair * 178 + 89, 0], size: [160, 220] }, [lookUp(children)], children);
});

const waiting = node(
  'waiting',
  { at: at(375, 604), active: false },
  [],
  [
    picture('paper', 'card', { size: [520, 116] }),
    inline('told', 4, { at: [0, 22] }, [
      text('words', '正在找一起玩的伙伴', { ...type.name }),
      node(
        'dot',
        { size: [54, 20] },
        [],
        [0, 1, 2].map((i) =>
          picture(`dot_${i}`, 'disc', { at: [-18 + i * 18, -6], size: [12, 12] }, { tint: color.coral5 }),
        ),
      ),
    ]),
    text('hint', '先去合成吧，人齐了会来叫你', { ...type.hint, at: [0, -24], width: 470 }),
  ],
);

const found = node(
  'matching_success',
  { at: at(375, 604), size: [520, 116], active: false },
  [part(Opacity), press()],
  [
    picture('paper', 'card-ready', { size: [520, 116] }),
    text('told', '伙伴到齐，开始敲罐子！', { ...type.name, at: [0, 4], width: 470 }),
  ],
);

/** The number of hits until the pot breaks, and the reward that every player gets. */
const gauge = node(
  'gauge',
  { at: at(375, 604), size: [660, 136] },
  [],
  [
    progressBar('progress_bar', {
      width: 440,
      height: 40,
      label: '还能挨 24 下',
      labelName: 'remain_label',
      at: [-10, 0],
    }),
    picture('mini_ground', 'disc', { at: [-252, 0], size: [96, 96] }),
    node('mini_pumpkins', { at: [-252, 2], size: [80, 80] }, [part(Sprite)]),
    node('complete_reward', { at: [270, 12] }, [], [prize('join', '人人有份')]),
  ],
);

/** The number of sticks that the player has. */
const stock = node(
  'stock',
  { at: [-236, 98], size: [188, 76] },
  [sprite('pill', { size: [188, 76] })],
  [
    art.picture('stick', 'stick', { at: [-60, 4], size: [84, 84] }),
    text('item_count', '6', { ...type.number, size: 40, at: [22, 2], width: 90 }),
  ],
);

export default eventPage('halloween_activity_view', {
  title: '彩罐派对',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: { atlas: [art.atlas], prefabs: [asset('prefab', `${FOLDER}/prefab/box_detail`)] },
  body: [
    art.picture('lights_high', 'lights_high', { at: at(375, 10), scale: 1.36 }),
    art.picture('lights_low', 'lights_low', { at: at(375, 120), scale: 1.52 }),
    art.picture('lawn', 'lawn', { at: at(375, 1030), scale: 4 }),
    art.picture('bough', 'bough', { at: at(375, -104), scale: 1.2 }),
    boxes,
    lastHit,
    node('players', { at: at(375, 800) }, [], seats),
    gauge,
    waiting,
    node(
      'pot',
      { at: POT_POSITION },
      [],
      [
        node('spine', {}, [
          part(Skeleton, { data: asset('spine', `${FOLDER}/spine/pinata`), defaultAnimation: 'Idle', skin: 'Pumpkin' }),
          part(SpineExtender),
        ]),
      ],
    ),
    node('pumpkins', { at: POT_POSITION, size: [330, 360] }, [press()]),
    node('detail_layer'),
    found,
  ],
  foot: [
    art.picture('sweets_left', 'sweets', { at: [-300, 200], scale: 1.1, angle: 12 }),
    art.picture('sweets_middle', 'sweets', { at: [-6, 212], scale: 0.86, angle: -16 }),
    art.picture('sweets_right', 'sweets', { at: [302, 194], scale: 1.16, angle: -8 }),
    stock,
    button('go_btn', '去合成', { size: 'L', width: 360, at: [100, 98] }),
    button('start_next', '敲下一罐', { size: 'L', width: 360, at: [100, 98], active: false }),
  ],
});
