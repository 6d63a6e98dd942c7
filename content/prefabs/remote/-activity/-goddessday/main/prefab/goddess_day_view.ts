import { RedDotType } from '#common/redDots/RedDotType';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { press, roundButton } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { dotFor } from '../../../../../kit/marks';
import { type Frame, icon, inline, picture, sprite } from '../../../../../kit/picture';
import { type Spot, within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { type TextOptions, text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-goddessday';
const art = artOf(`${FOLDER}/main/textures/wheel`);
/** Atlas with the pictures of the treasures. */
const signs = artOf(`${FOLDER}/common-2/texture`);
const at = within(750, 960);

const figure = (name: string, file: string, place: NodeProps = {}, plays?: string): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/main/spine/${file}`), ...(plays && { defaultAnimation: plays }) }),
  ]);

// ---- the wheel

const WHEEL_POSITION = at(375, 514);

/** The picture shows a quarter of the wheel, at 75 % of its size. Mirrored copies complete the wheel. */
const disc = [
  [1, 1],
  [-1, 1],
  [-1, -1],
  [1, -1],
].map(([x = 1, y = 1], i) => art.picture(`quarter_${i}`, 'quarter', { anchor: [0, 0], scale: [x / 0.75, y / 0.75] }));

interface Ring {
  readonly look: 'outer' | 'middle';
  readonly fields: number;
  readonly radius: number;
  /** Angle of the first field in degrees, clockwise from the top. */
  readonly begins: number;
  readonly icon: number;
}
const RINGS: readonly Ring[] = [
  { look: 'outer', fields: 20, radius: 305, begins: 9, icon: 60 },
  { look: 'middle', fields: 12, radius: 197, begins: 8.6, icon: 64 },
];

/** Index of the field in the outer ring that leads to the middle ring. */
const INWARD_FIELD = 8;

const turnOf = ({ begins, fields }: Ring, index: number): number => begins + (index * 360) / fields;
function placeOn(ring: Ring, index: number): Spot {
  const angle = (turnOf(ring, index) * Math.PI) / 180;
  return [Math.sin(angle) * ring.radius, Math.cos(angle) * ring.radius];
}

const amount = (options: TextOptions) => text('amount', '', { ...type.amount, size: 26, live: true, ...options });
/** A countdown over a reward that can't be won for a while. */
const rest = (at: Spot, side: number): NodeDraft =>
  node(
    'rest',
    { at, active: false },
    [],
    [
      node('dial', { size: [side, side] }, [
        sprite('disc', { size: [side, side] }, { tint: color.ink9, filled: 1 }),
        part(Opacity, { opacity: 165 }),
      ]),
      text('time', '59', { ...type.name, size: 22, on: 'amount', at: [0, 0] }),
    ],
  );

/** A ring of the wheel. Each layer has one node for each field, so that pictures of one atlas are drawn together. */
function ring(each: Ring, index: number): NodeDraft {
  const { look, icon: side, fields } = each;
  const layer = (name: string, draw: (at: Spot, angle: number) => NodeDraft): NodeDraft =>
    node(
      name,
      {},
      [],
      Array.from({ length: fields }, (_, i) => draw(placeOn(each, i), -turnOf(each, i))),
    );
  return node(
    `ring_${index + 1}`,
    {},
    [part(Opacity)],
    [
      layer('tiles', (at, angle) =>
        node('tile', { at, angle }, [art.sprite(look)], [art.picture('chosen', `${look}_chosen`, { active: false })]),
      ),
      layer('prizes', ([x, y]) => icon('prize', side, { at: [x, y + 4] })),
      layer('amounts', ([x, y]) => amount({ at: [x + side * 0.28, y + 4 - side * 0.34] })),
      layer('rests', (at) => rest(at, side + 4)),
    ],
  );
}

/** A field of the inner ring: a reward in a clam. The clam is closed while the reward can't be won. */
const clam = (place: Spot): NodeDraft =>
  node(
    'field',
    { at: place },
    [],
    [
      picture('chosen', 'glow', { size: [190, 190], active: false }, { tint: color.gold3, additive: true }),
      node(
        'open',
        {},
        [],
        [art.picture('clam', 'clam', { scale: 0.94 }), icon('prize', 62, { at: [0, 8] }), amount({ at: [22, -18] })],
      ),
      art.picture('rest', 'clam_shut', { scale: 0.94, active: false }),
    ],
  );
const clams = node(
  'ring_3',
  {},
  [part(Opacity)],
  [
    node(
      'clams',
      {},
      [],
      ([-58, 58, 58, -58] as const).map((x, i) => clam([x, i < 2 ? 58 : -56])),
    ),
  ],
);

const wheel = node(
  'wheel',
  { at: WHEEL_POSITION },
  [],
  [
    ...disc,
    ...RINGS.map(ring),
    art.picture('pool', 'pool'),
    clams,
    node('guide_inward', { size: [100, 100], at: placeOn(RINGS[0] as Ring, INWARD_FIELD) }),
    figure('ring_light', 'TurntableLight', { active: false }),
    figure('new_rings', 'MermaidTransition', { active: false }),
  ],
);

// ---- treasures: three of the same kind give a large reward

const BAR_SIZE = [296, 116] as const;
const MARK_COUNT = 3;

function treasures(name: 'conch' | 'coral', x: number): NodeDraft {
  const marks = Array.from({ length: MARK_COUNT }, (_, i) =>
    node(
      `mark_${i}`,
      { at: [i * 54 - 114, 3] },
      [],
      [
        art.picture('missing', `${name}_missing`, { scale: 0.86 }),
        art.picture('got', name, { size: [58, 58], active: false }),
      ],
    ),
  );
  return node(
    `${name}_bar`,
    { at: at(x, 66), size: BAR_SIZE },
    [sprite('card', { size: BAR_SIZE })],
    [
      node('marks', {}, [], marks),
      picture('arrow', 'sign-next', { at: [41, 3], size: [34, 34] }, { tint: color.wood5 }),
      icon('prize', 78, { at: [94, 5] }),
      amount({ at: [108, -24], size: 28 }),
    ],
  );
}

/** A treasure that moves from the wheel to its bar, with a light behind it. */
const flight = node(
  'flight',
  { active: false },
  [],
  [
    picture('light', 'glow', { size: [280, 280] }, { tint: color.gold3, additive: true }),
    node('thing', { size: [96, 96] }, [part(Sprite, { sizeMode: SpriteSize.Custom, atlas: signs.atlas })]),
  ],
);

// ---- buttons around the wheel

/** A button with a caption, in a corner beside the wheel. */
const corner = (name: string, sign: Frame, words: string, place: Spot, more: readonly NodeDraft[] = []): NodeDraft =>
  node(
    name,
    { at: place, size: [88, 112], touch: [104, 128] },
    [press()],
    [
      picture('face', 'round-gold', { size: [80, 91], at: [0, 10] }),
      icon('sign', 54, { at: [0, 15] }, sign),
      text('words', words, { ...type.name, size: 24, on: 'blue', at: [0, -40] }),
      ...more,
    ],
  );

/** Size of the box with the number of shells. */
const PURSE_SIZE = [222, 76] as const;
const stock = node(
  'stock',
  { at: [-240, 98], size: PURSE_SIZE },
  [sprite('pill', { size: PURSE_SIZE })],
  [
    icon('shell', 78, { at: [-78, 4] }, 'res_40'),
    text('shells', '25', { ...type.number, size: 40, at: [2, 2], width: 88 }),
    roundButton('add_btn', 'sign-plus', { color: 'green', side: 58, at: [82, 0], active: false }),
  ],
);

const SPIN_SIZE = [366, 108] as const;
const spin = node(
  'spin_btn',
  { at: [114, 98], size: SPIN_SIZE },
  [sprite('btn-green-l', { size: SPIN_SIZE }, { changes: true }), press()],
  [
    inline('content', 8, { at: [0, 7] }, [
      text('spin_label', '转外圈', { ...type.name, size: 40, on: 'green' }),
      icon('shell', 58, {}, 'res_40'),
      text('price', '5', { ...type.number, size: 44, on: 'green' }),
    ]),
  ],
);

export default eventPage('goddess_day_view', {
  title: '贝壳转盘',
  cloth: false,
  ground: art.sprite('ground', { size: [1600, 2400] }),
  assets: { atlas: [art.atlas] },
  behind: [figure('sea', 'sea', {}, 'idle'), ...scenery({ art, floor: 0xffe2a6, floorHeight: 26, hangs: false })],
  body: [
    treasures('conch', 160),
    treasures('coral', 590),
    node('guide_treasures', { at: at(375, 66), size: [730, 132] }),
    wheel,
    figure('keeper', 'keeper', { at: at(375, 74), scale: 0.92 }, 'idle'),
    corner('pass_btn', 'ticket', '手册', at(58, 196), [
      dotFor([RedDotType.GoddessDayPasscard], 'pass_dot', { at: [32, 46] }),
    ]),
    corner('gift_btn', 'gift', '礼包', at(692, 196)),
    corner('video_btn', 'icon_video', '+20', at(58, 836)),
    corner('list_btn', 'book', '奖品', at(692, 836)),
    flight,
  ],
  foot: [stock, spin],
});
