import { RedDotType } from '#common/redDots/RedDotType';
import { DrawGroup } from '#engine/components/DrawGroup';
import { Opacity } from '#engine/components/Opacity';
import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { progressBar } from '../../../../../kit/bars';
import { button, press, roundButton, touch } from '../../../../../kit/buttons';
import { eventPage } from '../../../../../kit/event';
import { dotFor } from '../../../../../kit/marks';
import { icon, inline, picture, sprite } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { scenery } from '../../../../../kit/scenery';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-scratch/main';
const art = artOf(`${FOLDER}/textures/card`);
const at = within(750, 960);

const FRAME_SIZE = [702, 762] as const;
/** Middle of the frame around the card. */
const BOARD_POSITION = at(375, 572);
const CARD_POSITION = at(375, 610);
/** Distance from the side edges of the frame to the middle of its lamps. */
const LAMP_INSET = 14;
const LAMP_COUNT = 40;

/** Returns the positions of the lamps, at equal distances along the frame. */
function lamps(): readonly (readonly [number, number])[] {
  const [wide, high] = [FRAME_SIZE[0] - LAMP_INSET * 2, FRAME_SIZE[1] - LAMP_INSET * 2 - 14];
  const radius = 60 - LAMP_INSET;
  const [along, up] = [wide - radius * 2, high - radius * 2];
  const turn = (Math.PI / 2) * radius;
  const whole = 2 * (along + up) + 4 * turn;
  return Array.from({ length: LAMP_COUNT }, (_, i) => {
    let way = (whole * i) / LAMP_COUNT;
    // Goes around the frame: each straight side, then the rounded corner after it.
    for (let side = 0; ; side++) {
      const length = side % 2 ? up : along;
      const [dx, dy] = [Math.round(Math.cos((side * Math.PI) / 2)), -Math.round(Math.sin((side * Math.PI) / 2))];
      // Start of this side, relative to the middle of all lamps.
      const [x, y] = [(-dx * along - dy * wide) / 2, (-dy * up + dx * high) / 2];
      if (way <= length) return [x + dx * way, y + dy * way];
      way -= length;
      if (way <= turn) {
        const angle = way / radius;
        const [endX, endY] = [x + dx * length, y + dy * length];
        return [
          endX + radius * (dx * Math.sin(angle) + dy * (1 - Math.cos(angle))),
          endY + radius * (dy * Math.sin(angle) - dx * (1 - Math.cos(angle))),
        ];
      }
      way -= turn;
    }
  });
}

const every = (rest: number, name: string): NodeDraft =>
  node(
    name,
    { at: [0, 7] },
    [part(Opacity, { opacity: rest ? 255 : 120 })],
    lamps().flatMap((spot, i) => (i % 2 === rest ? art.picture('lamp', 'bulb', { at: spot }) : [])),
  );

const figure = (name: string, file: string, place: NodeProps): NodeDraft =>
  node(name, place, [part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${file}`), defaultAnimation: 'idle' })]);

/** An animation that is loaded when it is needed. */
const late = (name: string, place: NodeProps = {}): NodeDraft =>
  node(name, { ...place, active: false }, [part(Skeleton)]);

/** The main reward of the scratch card. */
const prizes = node(
  'prizes',
  { at: at(375, 190), size: [336, 74] },
  [sprite('pill', { size: [336, 74] })],
  [
    art.picture('seal', 'prize', { at: [-138, 4], scale: 0.66 }),
    inline(
      'things',
      10,
      { at: [28, 3] },
      [0, 1, 2, 3].map((i) =>
        node(
          `thing_${i}`,
          { size: [86, 60] },
          [],
          [icon('reward', 58, { at: [-10, 0] }), text('count', '×2', { ...type.amount, size: 26, at: [22, -14] })],
        ),
      ),
    ),
  ],
);

/** The button that opens the pass. */
const pass = node(
  'pass_card',
  { at: at(375, 276), size: [590, 70], touch: [590, 88] },
  [press()],
  [
    progressBar('pass_progress', { width: 430, height: 40, at: [0, 0], label: '3/5', labelName: 'pass_text' }),
    text('pass_complete', '已经全部领取', { ...type.name, size: 24, on: 'gold', at: [0, 1], active: false }),
    art.picture('ticket', 'ticket', { at: [-232, 2], scale: 0.86 }),
    picture('medal', 'medal-gold', { at: [232, 2], size: [80, 80] }, {}, [
      text('pass_level', '2', { ...type.number, size: 36, on: 'gold', at: [0, 3] }),
    ]),
    dotFor([RedDotType.ScratchPass], 'pass_dot', { at: [262, 28] }),
  ],
);

/** The number of coins left. A tap offers more coins. */
const stock = node(
  'coin_res',
  { ...touch, at: [-262, 98], size: [176, 76] },
  [sprite('pill', { size: [176, 76] }), press()],
  [
    icon('coin', 84, { at: [-58, 4] }, 'res_22'),
    inline('coins', 0, { at: [8, 2] }, [text('coin_count', '4', { ...type.number, size: 38 })], 64),
    picture('plus', 'plus', { at: [60, 0] }),
  ],
);

/** The button that scratches all remaining cells at once. */
function takeAll(): NodeDraft {
  const made = button('all_reward', '全部刮开', { size: 'L', width: 308, at: [-14, 98] });
  return node(made.data.name, made.data, made.parts, [
    inline('content', 6, { at: [0, 7] }, [
      text('label', '全部刮开', { ...type.name, size: 36, on: 'green' }),
      icon('coin', 52, {}, 'res_22'),
      text('all_price', '13', { ...type.number, size: 38, on: 'green' }),
    ]),
  ]);
}

/** The button that replaces the card, with its current price. */
function renew(): NodeDraft {
  const made = button('refresh', '换一张', { color: 'blue', width: 164, at: [242, 110] });
  const price = (name: string, words: string, shown?: 'icon_video' | 'res_2') =>
    inline(name, 4, { at: [0, -56], active: name === 'refresh_free' }, [
      ...(shown ? [icon('icon', 38, {}, shown)] : []),
      text(`${name}_label`, words, { ...type.name, size: 26, color: color.ink9 }),
    ]);
  return node(made.data.name, made.data, made.parts, [
    ...made.children,
    picture('price', 'pill', { at: [0, -56], size: [132, 44] }),
    price('refresh_free', '免费'),
    price('refresh_ad', '看视频', 'icon_video'),
    price('refresh_diamond', '5', 'res_2'),
  ]);
}

export default eventPage('scratch_view', {
  title: '刮刮乐园',
  ground: art.sprite('ground', { size: [1600, 2400] }),
  behind: scenery({ art: art, floor: 0x7f55c4, edge: 0xc9a4f5, hangs: false }),
  hasStatusBar: true,
  assets: { atlas: [art.atlas], prefabs: [asset('prefab', `${FOLDER}/prefab/scratch_item`)] },
  head: [
    roundButton('record', 'book', { color: 'blue', side: 80, at: [-315, -156] }),
    roundButton('package', 'gift', { color: 'gold', side: 80, at: [315, -156] }),
  ],
  body: [
    figure('ball', 'ball', { at: at(375, 107), scale: 0.66 }),
    figure('cat', 'cat', { at: at(196, 214), scale: 0.7 }),
    figure('pig', 'pig', { at: at(554, 214), scale: 0.7 }),
    art.picture('frame', 'frame', { at: BOARD_POSITION, size: FRAME_SIZE }, [
      every(0, 'lamps_even'),
      every(1, 'lamps_odd'),
    ]),
    prizes,
    pass,
    node('cells', { at: CARD_POSITION, size: [600, 568] }, [part(DrawGroup)]),
    late('coin_spine', { at: CARD_POSITION }),
    late('transition_spine', { at: CARD_POSITION }),
  ],
  foot: [stock, takeAll(), renew()],
  over: [
    node('mask', { size: [1600, 2400], active: false }, [
      sprite('white', { size: [1600, 2400] }, { tint: color.dim }),
      part(Opacity, { opacity: 0 }),
    ]),
    late('prize_spine'),
  ],
});
