import { PIECE_SCALE, PLAIN_PIECE_SCALE } from '#content/art/measures';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../kit/art';
import { button, press, roundButton, touch } from '../../../../kit/buttons';
import { eventPage } from '../../../../kit/event';
import { panel, tray } from '../../../../kit/panels';
import { type Frame, icon, inline, picture, sprite } from '../../../../kit/picture';
import { grid, within } from '../../../../kit/place';
import { scenery } from '../../../../kit/scenery';
import { text, type } from '../../../../kit/text';

const art = artOf('remote/-jigsaw/mainview/textures/jigsaw_blocks');
const small = artOf('remote/-jigsaw/jigsawnum/jigsaw_num');
const at = within(750, 960);

const PIECE_SIDE = 200;
const PICTURE_SCALE = 0.92;
const PICTURE_POSITION = at(375, 364);
const NUMBERS = [1, 2, 3, 4, 5, 6, 7, 8, 9] as const;

/** The nine cells of the picture. The empty cells glow while the player chooses one of them for a universal piece. */
const places = grid(3, 3, [PIECE_SIDE, PIECE_SIDE], 0).map((spot, i) => {
  const number = NUMBERS[i] ?? 1;
  return node(
    `blocks${number}`,
    { at: spot, size: [PIECE_SIDE, PIECE_SIDE] },
    [press()],
    [
      art.picture('empty', `piece_${number}Bg`, { scale: 1 / PLAIN_PIECE_SCALE }),
      art.picture('piece', `piece_${number}`, { scale: 1 / PIECE_SCALE, active: false }),
      art.picture('glow', `piece_${number}Light`, { scale: 1 / PLAIN_PIECE_SCALE, active: false }),
      picture('mark', 'check', { size: [92, 92], active: false }),
    ],
  );
});

const SLOT_SIZE = [132, 132] as const;
const slots = grid(5, 2, SLOT_SIZE, 8).map((spot, i): NodeDraft => {
  const frame = i === 0 ? 'jigsaw_0' : (`jigsaw_${NUMBERS[i - 1] ?? 1}` as const);
  return node(
    `slot${i}`,
    { at: spot, size: SLOT_SIZE },
    [sprite('card', { size: SLOT_SIZE }), press()],
    [
      picture('ready', 'card-ready', { size: SLOT_SIZE, active: false }),
      node('image', { at: [0, 6], size: [108, 108] }, [small.sprite(frame, { size: [108, 108] }), part(Opacity)]),
      picture('done', 'check', { at: [-42, 42], size: [44, 44], active: false }),
      picture('count', 'chip', { at: [-34, -44], size: [60, 32], active: false }, {}, [
        text('value', 'x2', { ...type.number, size: 24, color: color.white, at: [0, 1] }),
      ]),
      node(
        'bnt_give',
        { at: [42, 44], size: [48, 54], ...touch, active: false },
        [sprite('round-gold', { size: [48, 54] }), press()],
        [picture('sign', 'gift', { size: [34, 34], at: [0, 3] })],
      ),
    ],
  );
});

const TRAY_SIZE = [726, 300] as const;
const pieces = node('tray', { at: at(375, 820), size: TRAY_SIZE }, [], [tray('wood', { size: TRAY_SIZE }), ...slots]);

/** Replaces the tray while the player chooses a cell for the universal piece. */
const choice = node(
  'use_universal',
  { at: at(375, 820), size: TRAY_SIZE, active: false },
  [],
  [
    picture('paper', 'card', { size: TRAY_SIZE }),
    small.picture('any', 'jigsaw_0', { at: [-262, 20], scale: 1.2 }),
    text('told', '万能拼图放哪儿都行！\n点一个空位吧。', {
      ...type.body,
      size: 30,
      align: 'left',
      at: [-170, 100],
      width: 420,
      wraps: true,
    }),
    button('use_universal_btn', '放这里', { size: 'L', width: 300, at: [80, -62], active: false }),
    roundButton('close_universal', 'sign-close', { color: 'red', at: [314, 110] }),
  ],
);

const reward = (i: number, shown: Frame): NodeDraft =>
  node(
    `reward_${i}`,
    { size: [112, 48] },
    [],
    [
      icon(`icon_${i}`, 46, { at: [-30, 2] }, shown),
      text(`value_${i}`, 'x60', { ...type.number, size: 26, align: 'left', at: [-2, 0] }),
    ],
  );

const rewards = picture('rewards', 'pill', { at: at(375, 24), size: [516, 56] }, {}, [
  text('words', '拼好就送', { ...type.name, size: 26, at: [-182, 1] }),
  inline('reward_layout', 8, { at: [78, 0], size: [360, 48] }, [
    reward(0, 'res_1'),
    reward(1, 'res_2'),
    reward(2, 'gift'),
  ]),
]);

export default eventPage('jigsaw_view', {
  title: '拼图时光',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  behind: scenery({ art, floor: 0xf0be82, edge: 0xffe2b4 }),
  head: [
    roundButton('gift_btn', 'gift', { color: 'gold', side: 80, at: [315, -156], active: false }),
    roundButton('change_btn', 'sign-share', { color: 'blue', side: 80, at: [-315, -156], active: false }),
  ],
  body: [
    rewards,
    panel('frame', { at: PICTURE_POSITION, size: [612, 612] }),
    node('jigsaw_layer', { at: PICTURE_POSITION, size: [600, 600], scale: PICTURE_SCALE }, [], places),
    pieces,
    choice,
    node(
      'flying',
      { active: false },
      [],
      [node('shown', { scale: PICTURE_SCALE / PIECE_SCALE }, [part(Sprite, { sizeMode: SpriteSize.Raw })])],
    ),
    node('puzzle_fx', {}, [part(Skeleton, { data: asset('spine', 'remote/-jigsaw/mainview/spine/PuzzleFX') })]),
  ],
  foot: [
    node('friend', { at: [-270, 14], scale: 0.74 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC8'), defaultAnimation: 'NormalIdle1' }),
    ]),
    button('go_btn', '去找拼图盒', { size: 'L', width: 400, at: [40, 88] }),
  ],
});
