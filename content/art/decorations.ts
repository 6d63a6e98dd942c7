// Decorations of players: avatars, avatar frames, and cards behind the names.
// Pictures with `_reward` in their name are small versions for rewards.
import { type colours, drawing, group, oval, type Picture, rect, sticker } from './pictures';
import { roundBust } from './themes';

/**
 * `SIDE` is the width and height of an avatar frame. `HOLE` is the radius of the hole in which the avatar is visible.
 */
const SIDE = 260;
const HOLE = 100;
type Colour = keyof typeof colours;

interface Frame {
  readonly ring: Colour;
  readonly rim: Colour;
  /** Pictures around the ring: [emoji code, degrees clockwise from the top, size]. */
  readonly things: readonly (readonly [code: string, degrees: number, size: number])[];
}

const even = (codes: readonly string[], count: number, size: number, from = 0) =>
  Array.from({ length: count }, (_, i) => [codes[i % codes.length] ?? '', from + (i * 360) / count, size] as const);

const frames: { readonly [id: string]: Frame } = {
  // 春天的花环: a wreath of spring flowers
  2900001: { ring: 'leaf', rim: 'milk', things: even(['1f33c', '1f337', '1f338'], 9, 54) },
  // 点心时间: snack time
  2900002: {
    ring: 'wood',
    rim: 'gold',
    things: [
      ['1f36a', -38, 62],
      ['1f950', 40, 66],
      ['1f369', 150, 58],
      ['1f353', 212, 50],
    ],
  },
  // 星光: starlight
  2900003: {
    ring: 'blue',
    rim: 'gold',
    things: [
      ['1f319', -44, 66],
      ['2b50', 0, 40],
      ['2b50', 34, 56],
      ['2b50', 66, 34],
      ['2b50', 196, 44],
    ],
  },
  // 糖果圈: a ring of candy
  2900004: { ring: 'pink', rim: 'milk', things: even(['1f36c', '1f36d'], 6, 58, 30) },
  // 小金冠: a small golden crown
  2900005: {
    ring: 'gold',
    rim: 'coral',
    things: [
      ['1f451', 0, 92],
      ['1f48e', 180, 46],
    ],
  },
  // 池塘: the pond
  2900006: {
    ring: 'mint',
    rim: 'blue',
    things: [
      ['1fab7', 150, 74],
      ['1f438', 208, 62],
      ['1f4a7', 40, 38],
      ['1f33f', -40, 54],
    ],
  },
  // 毛线团: balls of wool
  2900007: {
    ring: 'plum',
    rim: 'pink',
    things: [
      ['1f9f6', 142, 72],
      ['1f9e4', -44, 54],
      ['1f408', 34, 76],
    ],
  },
  // 点灯人: the lamplighter
  2900008: { ring: 'coral', rim: 'gold', things: [...even(['1f3ee'], 4, 64, 45), ['2728', 0, 50]] },
};

const frame = ({ ring, rim, things }: Frame) =>
  `<mask id="hole"><rect x="-130" y="-130" width="260" height="260" fill="#fff"/><circle r="${HOLE}" fill="#000"/></mask><g mask="url(#hole)">${oval(0, 0, 119, 119, ring, 'c2')}</g><circle r="${HOLE + 2}" fill="none" stroke="url(#${rim})" stroke-width="6"/><circle r="112" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="3" stroke-dasharray="2 12" stroke-linecap="round"/>${things
    .map(([code, degrees, size]) => {
      const angle = ((degrees - 90) * Math.PI) / 180;
      const far = Math.min(108, 128 - size * 0.42);
      return sticker(code, Math.cos(angle) * far, Math.sin(angle) * far, size);
    })
    .join('')}`;

/**
 * Width and height of the card behind a player's name, before the card is scaled. Its pictures are on the right side,
 * because the avatar and the name cover the left side.
 */
const [WIDE, HIGH] = [600, 220];
interface Card {
  readonly ground: readonly [from: string, to: string];
  readonly things: readonly (readonly [code: string, x: number, y: number, size: number, turn?: number])[];
  readonly hill?: string;
}
const cards: { readonly [id: string]: Card } = {
  // 小屋的早晨: morning at the cottage
  2990001: {
    ground: ['#BFE9FF', '#F2FBFF'],
    hill: '#A9DE8B',
    things: [
      ['2600-fe0f', 548, 52, 76],
      ['1f3e1', 452, 126, 132],
      ['1f333', 552, 146, 92],
      ['2601-fe0f', 330, 50, 84],
    ],
  },
  // 面包香: the smell of bread
  2990002: {
    ground: ['#FFE3B0', '#FFF4DC'],
    things: [
      ['1f9fa', 520, 118, 140],
      ['1f956', 430, 92, 96, 14],
      ['1f950', 418, 172, 70],
      ['1f36a', 334, 184, 50],
    ],
  },
  // 花房午后: an afternoon in the greenhouse
  2990003: {
    ground: ['#D4F3E0', '#F5FFF6'],
    hill: '#8FD6A5',
    things: [
      ['1f33b', 540, 104, 122],
      ['1f337', 462, 138, 96],
      ['1f33c', 394, 166, 72],
      ['1f98b', 430, 54, 58, 14],
    ],
  },
  // 晚安: good night
  2990004: {
    ground: ['#56509B', '#9A8AD6'],
    hill: '#6E62B5',
    things: [
      ['1f319', 538, 60, 86],
      ['1f428', 470, 136, 112],
      ['1f4a4', 548, 136, 56],
      ['2b50', 404, 48, 34],
      ['2b50', 336, 88, 24],
    ],
  },
  // 河边: by the river
  2990005: {
    ground: ['#A9E4F5', '#E3FAFF'],
    hill: '#6BBDF5',
    things: [
      ['26f5', 524, 96, 118],
      ['1fab7', 420, 168, 78],
      ['1f438', 482, 172, 66],
    ],
  },
  // 生日会: the birthday party
  2990006: {
    ground: ['#FFC9D8', '#FFEFF4'],
    things: [
      ['1f382', 516, 126, 130],
      ['1f388', 424, 78, 84, -8],
      ['1f381', 418, 172, 68],
      ['1f389', 348, 60, 54],
    ],
  },
  // 图书角: the reading corner
  2990007: {
    ground: ['#EBCFA7', '#FBEBD3'],
    things: [
      ['1f4da', 524, 124, 118],
      ['1f43c', 434, 130, 104],
      ['1f56f-fe0f', 360, 168, 60],
    ],
  },
  // 满屋灯火: a house full of lights
  2990008: {
    ground: ['#8C3550', '#E07A5F'],
    hill: '#6E2A45',
    things: [
      ['1f3ee', 420, 62, 74],
      ['1f3ee', 500, 50, 84],
      ['1f3ee', 566, 66, 64],
      ['1f3e1', 494, 148, 116],
      ['2728', 404, 150, 46],
    ],
  },
};
const card = ({ ground: [from, to], hill, things }: Card) =>
  `<linearGradient id="g" x1="1" x2="0" y1="0" y2=".3"><stop offset="0" stop-color="${from}"/><stop offset=".62" stop-color="${to}"/></linearGradient><clipPath id="c"><rect width="${WIDE}" height="${HIGH}" rx="34"/></clipPath><g clip-path="url(#c)"><rect width="${WIDE}" height="${HIGH}" fill="url(#g)"/>${hill ? `<ellipse cx="480" cy="232" rx="330" ry="66" fill="${hill}"/>` : ''}${things
    .map(([code, x, y, size, turn = 0]) => group(`translate(${x} ${y}) rotate(${turn})`, sticker(code, 0, 0, size)))
    .join(
      '',
    )}</g><rect x="4" y="4" width="${WIDE - 8}" height="${HIGH - 8}" rx="31" fill="none" stroke="#fff" stroke-opacity=".85" stroke-width="8"/>`;

const avatars = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10].map((i) => [`${2800000 + i}`, `NPC${i}`] as const);
const both = (id: string, whole: Picture, small: Picture) => [[id, whole] as const, [`${id}_reward`, small] as const];

/** Pictures by the path of their atlas, then by their name in the atlas. */
export const decorations: { readonly [path: string]: { readonly [frame: string]: Picture } } = {
  'remote/decorate/avatar_frame/avatar_frame': Object.fromEntries(
    Object.entries(frames).flatMap(([id, each]) =>
      both(
        id,
        drawing(`frame-${id}`, [-SIDE / 2, -SIDE / 2, SIDE, SIDE], frame(each), { whole: true }),
        drawing(`frame-${id}-s`, [-60, -60, 120, 120], group('scale(.45)', frame(each)), { whole: true }),
      ),
    ),
  ),
  'remote/decorate/user_card/user_card': Object.fromEntries(
    Object.entries(cards).flatMap(([id, each]) =>
      both(
        id,
        drawing(`card-${id}`, [0, 0, WIDE * 0.82, HIGH * 0.82], group('scale(.82)', card(each)), { whole: true }),
        drawing(
          `card-${id}-s`,
          [0, 0, 120, 96],
          `${rect(2, 14, 116, 70, 14, '#fff', '')}${group('translate(-92 10) scale(.36)', card(each))}`,
          { whole: true },
        ),
      ),
    ),
  ),
  'remote/decorate/avatar/avatar': Object.fromEntries(
    avatars.flatMap(([id, name]) => both(id, roundBust(name, 160), roundBust(name, 96))),
  ),
};
