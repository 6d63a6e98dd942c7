// Backgrounds of the board, and pictures of the theme page.
// A background is a tile that repeats: a colour, a pattern, and some emojis. It may be dark or colourful, because the
// board cells have their own pale background.
import { type colours, drawing, group, kit, type Picture, placed, rect, sticker } from './pictures';

const SIDE = 288;
type Thing = readonly [code: string, x: number, y: number, size: number, turn?: number];

const repeated = (step: number, make: (x: number, y: number, column: number, row: number) => string) =>
  Array.from({ length: (SIDE / step) ** 2 }, (_, i) => {
    const [column, row] = [i % (SIDE / step), Math.floor(i / (SIDE / step))];
    return make(column * step, row * step, column, row);
  }).join('');

/** Patterns of the tiles. `c` is the second colour. */
const weaves = {
  gingham: (c: string) =>
    repeated(
      72,
      (x, y) =>
        `<g fill="${c}" fill-opacity=".5"><rect x="${x}" y="${y}" width="36" height="72"/><rect x="${x}" y="${y}" width="72" height="36"/></g>`,
    ),
  planks: (c: string) =>
    repeated(72, (_, y, column, row) =>
      column
        ? ''
        : `<path d="M0 ${y + 1}H${SIDE}M${(row * 104 + 60) % SIDE} ${y}V${y + 72}" stroke="${c}" stroke-width="4"/><path d="M${20 + row * 18} ${y + 26}H${150 + row * 20}M${150 - row * 20} ${y + 50}H${260 - row * 14}" stroke="${c}" stroke-opacity=".35" stroke-width="4" stroke-linecap="round"/>`,
    ),
  stripes: (c: string) =>
    [-2, -1, 0, 1]
      .map(
        (i) =>
          `<path d="M${i * 144} 0H${i * 144 + 72}L${i * 144 + 72 + SIDE} ${SIDE}H${i * 144 + SIDE}z" fill="${c}"/>`,
      )
      .join(''),
  waves: (c: string) =>
    repeated(72, (x, y, _, row) => {
      const left = x + (row % 2 ? 36 : 0);
      return [left, left - SIDE]
        .map((at) =>
          [34, 23, 12]
            .map((r) => `<circle cx="${at + 36}" cy="${y + 36}" r="${r}" fill="none" stroke="${c}" stroke-width="4"/>`)
            .join(''),
        )
        .join('');
    }),
  diamonds: (c: string) =>
    `<path d="M0 0L288 288M0 144L144 288M144 0L288 144M288 0L0 288M144 0L0 144M288 144L144 288" stroke="${c}" stroke-width="6"/>`,
  stars: (c: string) =>
    repeated(48, (x, y, column, row) => {
      const size = ((column * 7 + row * 11) % 5) / 2 + 1.2;
      return `<circle cx="${x + ((row * 17) % 40) + 4}" cy="${y + ((column * 23) % 40) + 4}" r="${size}" fill="${c}"/>`;
    }),
  checks: (c: string) =>
    repeated(72, (x, y, column, row) =>
      (column + row) % 2 ? `<rect x="${x}" y="${y}" width="72" height="72" fill="${c}"/>` : '',
    ),
} as const;

interface Ground {
  readonly colour: string;
  readonly weave: keyof typeof weaves;
  readonly second: string;
  readonly things: readonly Thing[];
}

export const grounds: { readonly [theme: string]: Ground } = {
  theme2: {
    colour: '#563C5E',
    weave: 'checks',
    second: '#60456A',
    things: [
      ['2615', 108, 108, 68],
      ['1f36a', 252, 180, 62, 14],
      ['1f319', 36, 252, 54, -10],
    ],
  },
  theme3: {
    colour: '#FFDB7D',
    weave: 'diamonds',
    second: '#FFC24A',
    things: [
      ['1f3c6', 72, 76, 74],
      ['2b50', 216, 216, 60, 12],
    ],
  },
  theme4: {
    colour: '#F8E4B4',
    weave: 'waves',
    second: '#FFF2D2',
    things: [
      ['26f1-fe0f', 88, 92, 96, -8],
      ['1f41a', 212, 206, 66, 14],
      ['1f980', 214, 62, 60],
    ],
  },
  theme5: {
    colour: '#3D3B80',
    weave: 'stars',
    second: '#FFF3C4',
    things: [
      ['1fa90', 84, 92, 92, -12],
      ['1f319', 214, 206, 74],
      ['2b50', 220, 60, 38],
    ],
  },
  theme14: {
    colour: '#8FE0CF',
    weave: 'checks',
    second: '#7BD3C1',
    things: [
      ['1f39f-fe0f', 80, 80, 84, -14],
      ['1f340', 214, 214, 66],
    ],
  },
  theme15: {
    colour: '#9FDCFF',
    weave: 'waves',
    second: '#B6E6FF',
    things: [
      ['1f388', 82, 90, 86, -8],
      ['2601-fe0f', 208, 70, 84],
      ['1f388', 216, 214, 70, 10],
    ],
  },
  theme16: {
    colour: '#5A3B86',
    weave: 'stripes',
    second: '#674597',
    things: [
      ['1f383', 84, 86, 88],
      ['1f36c', 212, 206, 66, 20],
      ['1f987', 214, 66, 56],
    ],
  },
  theme17: {
    colour: '#2F6E5E',
    weave: 'stars',
    second: '#F7F08A',
    things: [
      ['1f343', 80, 84, 78, 10],
      ['1f344', 216, 218, 60],
      ['1f33f', 214, 74, 62, -16],
    ],
  },
  theme19: {
    colour: '#27336F',
    weave: 'stars',
    second: '#CFE3FF',
    things: [
      ['1f680', 86, 96, 92],
      ['1f6f0-fe0f', 212, 214, 80],
      ['1f30d', 220, 68, 54],
    ],
  },
  theme20: {
    colour: '#D59C66',
    weave: 'planks',
    second: '#BC8048',
    things: [
      ['1f527', 84, 108, 70, 20],
      ['1f529', 216, 180, 56],
      ['2699-fe0f', 206, 36, 60],
    ],
  },
  theme21: {
    colour: '#FFD3E0',
    weave: 'stripes',
    second: '#FFEFF4',
    things: [
      ['1f36d', 84, 90, 88, -10],
      ['1f36c', 214, 206, 74, 16],
      ['1f369', 212, 62, 56],
    ],
  },
  theme22: {
    colour: '#9CCBEA',
    weave: 'gingham',
    second: '#B6DAF1',
    things: [
      ['1f3b2', 82, 82, 84, -12],
      ['1f6f7', 216, 212, 72],
      ['2744-fe0f', 214, 66, 56],
    ],
  },
  theme23: {
    colour: '#C9E8FF',
    weave: 'waves',
    second: '#E6F5FF',
    things: [
      ['1f308', 90, 88, 96],
      ['2601-fe0f', 210, 206, 92],
    ],
  },
  theme24: {
    colour: '#A92E42',
    weave: 'waves',
    second: '#C9503F',
    things: [
      ['1f3ee', 82, 86, 90],
      ['1f9e7', 214, 212, 72, 8],
      ['1f386', 216, 64, 62],
    ],
  },
  theme27: {
    colour: '#FFB9CC',
    weave: 'diamonds',
    second: '#FFCBD9',
    things: [
      ['2764-fe0f', 72, 72, 72, -8],
      ['1f48c', 216, 216, 74, 8],
    ],
  },
  theme28: {
    colour: '#EAD7BC',
    weave: 'waves',
    second: '#F6E9D5',
    things: [
      ['1f372', 86, 88, 86],
      ['1f361', 214, 210, 78],
    ],
  },
  theme29: {
    colour: '#E6CDF7',
    weave: 'gingham',
    second: '#F1E0FB',
    things: [
      ['1f338', 80, 82, 70],
      ['1f337', 216, 212, 78],
      ['1f98b', 214, 66, 58, 14],
    ],
  },
  theme30: {
    colour: '#E4473D',
    weave: 'diamonds',
    second: '#F0713F',
    things: [
      ['1f9e8', 72, 72, 78],
      ['1f34a', 216, 216, 64],
    ],
  },
  theme31: {
    colour: '#63B1F5',
    weave: 'checks',
    second: '#539FE6',
    things: [
      ['1f3b1', 108, 108, 66],
      ['1f3b2', 252, 180, 62, 12],
      ['1f3b2', 36, 252, 44, -14],
    ],
  },
  theme32: {
    colour: '#F7CF8E',
    weave: 'checks',
    second: '#F4C47C',
    things: [
      ['1f341', 84, 86, 88, -14],
      ['1f330', 212, 62, 56, 10],
      ['1f344', 214, 212, 70, 6],
      ['1f342', 70, 222, 58, 18],
    ],
  },
};

const plain = ({ colour, weave, second }: Ground) =>
  `<rect width="${SIDE}" height="${SIDE}" fill="${colour}"/>${weaves[weave](second)}`;
const woven = (ground: Ground) =>
  `${plain(ground)}${ground.things
    .map(([code, x, y, size, turn = 0]) =>
      group(
        `translate(${x} ${y}) rotate(${turn})`,
        `<ellipse cy="${size * 0.44}" rx="${size * 0.34}" ry="${size * 0.08}" fill="#2B1638" fill-opacity=".16"/>`,
        sticker(code, 0, 0, size),
      ),
    )
    .join('')}`;

/** The repeating background picture of each board theme, by asset path. */
export const groundPictures: { readonly [path: string]: Picture } = Object.fromEntries(
  Object.entries(grounds).map(([name, ground]) => [
    `remote/-theme/-boardbg/${name}-5/ground`,
    drawing(
      `ground-${name}`,
      [0, 0, SIDE, SIDE],
      `<clipPath id="t"><rect width="${SIDE}" height="${SIDE}"/></clipPath><g clip-path="url(#t)">${woven(ground)}</g>`,
      { scale: 1.25, whole: true },
    ),
  ]),
);

/** Width and height of a theme's preview, which shows a small board on the background of the theme. */
const CARD = 196;
const items = ['1f950', '1f375', '1f33c', '1f353', '1f36d', '1f9f6'];
const preview = (name: string, ground: string, sign: string) =>
  drawing(
    `theme-${name}`,
    [0, 0, CARD, CARD],
    `<clipPath id="p"><rect width="${CARD}" height="${CARD}" rx="30"/></clipPath><g clip-path="url(#p)">${group('scale(.72)', ground)}
<rect width="${CARD}" height="34" fill="#FFF7E8"/><rect y="30" width="${CARD}" height="9" fill="#DB9150"/>${[
      0, 1, 2, 3, 4, 5, 6,
    ]
      .map((i) => `<path d="M${i * 28} 0h28v13a14 13 0 0 1 -28 0z" fill="${i % 2 ? '#FFF7E8' : '#FB7263'}"/>`)
      .join('')}</g>
<rect x="22" y="54" width="136" height="100" rx="17" fill="#B0683A"/><rect x="22" y="52" width="136" height="97" rx="17" fill="#DB9150"/>${items
      .map((code, i) => {
        const [x, y] = [30 + (i % 3) * 41, 60 + Math.floor(i / 3) * 41];
        return `<rect x="${x}" y="${y}" width="38" height="38" rx="9" fill="${i % 2 ? '#FEEED3' : '#FFFAF0'}"/>${sticker(code, x + 19, y + 19, 30)}`;
      })
      .join('')}${sticker(sign, 156, 154, 74)}`,
    { whole: true },
  );
const gingham = `<rect width="${SIDE}" height="${SIDE}" fill="#C3ECDD"/>${weaves.gingham('#DDF5EA')}`;

export const themeIcons: { readonly [frame: string]: Picture } = {
  theme0: drawing(
    'theme0',
    [0, 0, CARD, CARD],
    `<rect width="${CARD}" height="${CARD}" rx="30" fill="#D9CBBE"/><rect x="12" y="12" width="${CARD - 24}" height="${CARD - 24}" rx="22" fill="none" stroke="#fff" stroke-opacity=".7" stroke-width="6" stroke-dasharray="16 14" stroke-linecap="round"/>${sticker('1f381', CARD / 2, CARD / 2, 92)}`,
    { whole: true },
  ),
  /** The frame around the selected theme. */
  mark: {
    ...drawing(
      'mark',
      [-48, -48, 96, 96],
      '<rect x="-41" y="-41" width="82" height="82" rx="31" fill="none" stroke="#024F44" stroke-opacity=".3" stroke-width="10" transform="translate(0 3)"/><rect x="-41" y="-41" width="82" height="82" rx="31" fill="none" stroke="#fff" stroke-width="9"/>',
      { whole: true },
    ),
    slice: [44, 44, 44, 44],
  },
  theme1: preview('theme1', gingham, '1f9fa'),
  ...Object.fromEntries(
    Object.entries(grounds).map(([name, ground]) => [
      name,
      preview(name, plain(ground), ground.things[0]?.[0] ?? '2b50'),
    ]),
  ),
};

/** Characters who can be customers: head, coat, apron, and the colour behind them. */
const people: readonly (readonly [head: string, coat: string, apron: string, ground: keyof typeof colours])[] = [
  ['1f430', 'coral', 'milk', 'mint'],
  ['1f98a', 'leaf', 'gold', 'blue'],
  ['1f43b', 'blue', 'dark', 'gold'],
  ['1f43c', 'plum', 'pink', 'leaf'],
  ['1f431', 'mint', 'milk', 'pink'],
  ['1f436', 'gold', 'coral', 'blue'],
  ['1f437', 'blue', 'milk', 'gold'],
  ['1f428', 'pink', 'milk', 'plum'],
  ['1f981', 'coral', 'gold', 'mint'],
  ['1f438', 'plum', 'gold', 'pink'],
  ['1f439', 'mint', 'gold', 'coral'],
  ['1f42f', 'blue', 'gold', 'leaf'],
  ['1f99d', 'leaf', 'milk', 'plum'],
];
const bust = (name: string, side: number, shape: string) => {
  const [head, coat, apron, ground] = people[Number(name.slice(3)) - 1] ?? ['1f430', 'coral', 'milk', 'mint'];
  const body = kit('person', { coral: coat, milk: apron }, { name, wrap: (svg) => svg.replaceAll('1f430', head) });
  return drawing(
    `${name}-${side}`,
    [0, 0, side, side],
    `<clipPath id="b">${shape}</clipPath><g clip-path="url(#b)"><rect width="${side}" height="${side}" fill="url(#${ground})"/><circle cx="${side / 2}" cy="${side * 0.52}" r="${side * 0.44}" fill="#fff" fill-opacity=".22"/>${placed(body, side / 2, side * 1.13, side / 172)}</g>`,
    { whole: true },
  );
};
export const npcIcons: { readonly [frame: string]: Picture } = Object.fromEntries(
  people.map((_, i) => [`NPC${i + 1}`, bust(`NPC${i + 1}`, CARD, rect(0, 0, CARD, CARD, 30, '#fff', ''))]),
);
export const roundBust = (name: string, side: number) =>
  bust(name, side, `<circle cx="${side / 2}" cy="${side / 2}" r="${side / 2}"/>`);
