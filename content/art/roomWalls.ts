// Backgrounds of the rooms, without furniture.
import { EDGE } from './measures';
import { drawing, type Picture, sticker } from './pictures';

/** Colours: top and bottom of the back wall, left and right wall, back and front of the floor. */
const schemes = {
  peach: ['#FFD9B0', '#FFEFD2', '#F3BF92', '#F7CB9F', '#DE9A5E', '#F2BD80'],
  lilac: ['#DCCBF5', '#F6EEFF', '#CDB8EC', '#D8C6F3', '#C98A5C', '#E8B27C'],
  mint: ['#BFE9DA', '#EDFBF3', '#A9DCCB', '#B6E4D5', '#E2AE74', '#F5D3A0'],
  butter: ['#FFE59A', '#FFF6D6', '#F2CF78', '#F7D98A', '#B9784C', '#D99C68'],
  garden: ['#8FD8FF', '#F1FCFF', '#A9DDB0', '#B6E5BC', '#E3C9A4', '#F8E8CF'],
  rose: ['#FFBECB', '#FFF0F1', '#F3A9B9', '#F8B9C6', '#D9A06C', '#F4CF9F'],
  aqua: ['#8FDDE4', '#E9FCFB', '#7ACBD4', '#8DD6DD', '#A9DCE8', '#EAF9FC'],
  dusk: ['#8490E4', '#DCCDFA', '#7681D4', '#8791DE', '#A06C8C', '#DBAEB6'],
  leaf: ['#B9E58C', '#F4FBDD', '#9FD374', '#AEDD84', '#D69E64', '#F4CE98'],
} as const;
export type WallScheme = keyof typeof schemes;

export interface RoomLooks {
  /** Pattern of the wallpaper. `glass` shows a garden instead. */
  readonly paper: 'stripes' | 'dots' | 'tiles' | 'stars' | 'strokes' | 'scales' | 'clouds' | 'glass';
  readonly floor: 'planks' | 'tiles';
  /** Style of the lower part of the back wall. */
  readonly panels: 'frames' | 'boards' | 'tiles';
  /** Colour of the lower part of the walls. Nearly white by default. */
  readonly base?: string;
  /** True if there is sunlight on the floor. */
  readonly sunny?: boolean;
}

const LOOKS: { readonly [scheme in WallScheme]: RoomLooks } = {
  peach: { paper: 'stripes', floor: 'planks', panels: 'frames', sunny: true },
  mint: { paper: 'dots', floor: 'tiles', panels: 'tiles', sunny: true },
  lilac: { paper: 'stars', floor: 'planks', panels: 'frames', sunny: true },
  butter: { paper: 'stripes', floor: 'planks', panels: 'boards' },
  garden: { paper: 'glass', floor: 'tiles', panels: 'boards' },
  rose: { paper: 'strokes', floor: 'planks', panels: 'boards' },
  aqua: { paper: 'scales', floor: 'tiles', panels: 'tiles' },
  dusk: { paper: 'stars', floor: 'planks', panels: 'frames', base: '#C9C2F4' },
  leaf: { paper: 'clouds', floor: 'planks', panels: 'frames' },
};

// Coordinates in the 750 x 1334 room: left, right and lower edge of the back wall, and the upper edge of its panels.
const [LEFT, RIGHT, FOOT, RAIL] = [70, 680, 760, 610];
const CEILING = -72;
const MIDDLE = 375;
/** Distance from the back edge of the floor to the vanishing point of its lines. */
const DEPTH = 477;

/**
 * Returns y of a line that runs along a side wall. `from` is its y at the corner of the room. From there, the line goes
 * down towards the edge of the screen.
 */
const side = (x: number, from: number): number =>
  from + (x < LEFT ? LEFT - x : x - RIGHT) * (160 / 70 + ((from - RAIL) / 150) * (30 / 70));
const onFloor = (x: number, y: number): number => x + ((x - MIDDLE) * (y - FOOT)) / DEPTH;
const shape = (points: readonly (readonly [number, number])[], paint: string) =>
  `<path d="M${points.map(([x, y]) => `${Math.round(x * 10) / 10} ${Math.round(y * 10) / 10}`).join('L')}z" ${paint}/>`;

/** A band along both side walls. */
const bands = (from: number, to: number, paint: string) =>
  [
    [EDGE.left, LEFT],
    [EDGE.right, RIGHT],
  ]
    .map(([out = 0, corner = 0]) =>
      shape(
        [
          [corner, from],
          [corner, to],
          [out, side(out, to)],
          [out, side(out, from)],
        ],
        paint,
      ),
    )
    .join('');

const papers: { readonly [paper in Exclude<RoomLooks['paper'], 'glass'>]: string } = {
  stripes: '<rect width="28" height="56" fill="#fff" fill-opacity=".28"/>',
  dots: '<circle cx="14" cy="14" r="6" fill="#fff" fill-opacity=".5"/><circle cx="42" cy="42" r="6" fill="#fff" fill-opacity=".5"/>',
  tiles: '<path d="M0 0H56V56H0z" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="4"/>',
  stars:
    '<path d="M14 5Q15 13 23 14Q15 15 14 23Q13 15 5 14Q13 13 14 5z" fill="#fff" fill-opacity=".75"/><circle cx="42" cy="42" r="4" fill="#fff" fill-opacity=".6"/>',
  strokes:
    '<path d="M-8 22Q14 8 34 14M24 46Q42 34 64 40" fill="none" stroke="#fff" stroke-opacity=".3" stroke-width="9" stroke-linecap="round"/>',
  scales:
    '<path d="M0 0A14 14 0 0 0 28 0A14 14 0 0 0 56 0M-14 28A14 14 0 0 0 14 28A14 14 0 0 0 42 28A14 14 0 0 0 70 28" fill="none" stroke="#fff" stroke-opacity=".55" stroke-width="4"/>',
  clouds:
    '<path d="M7 22a6 6 0 0 1 3 -11a8 8 0 0 1 15 1a5.500 5.500 0 0 1 -1 10z" fill="#fff" fill-opacity=".6"/><path d="M36 49a4 4 0 0 1 2 -7a5.500 5.500 0 0 1 10 0a4 4 0 0 1 0 7z" fill="#fff" fill-opacity=".5"/>',
};

/** Glass walls with a garden behind them. */
function garden(): string {
  const trees = [
    [128, 150],
    [262, 118],
    [338, 138],
    [452, 128],
    [548, 160],
    [642, 132],
  ].map(([x = 0, size = 0]) => sticker('1f333', x, 622 - size * 0.46, size));
  const clouds = [
    [180, 250, 1],
    [430, 180, 1.25],
    [590, 330, 0.8],
  ].map(
    ([x, y, size]) =>
      `<g transform="translate(${x} ${y}) scale(${size})" fill="#fff" fill-opacity=".9"><rect x="-62" y="-12" width="124" height="26" rx="13"/><circle cx="-26" cy="-14" r="22"/><circle cx="12" cy="-22" r="29"/><circle cx="42" cy="-8" r="17"/></g>`,
  );
  const columns = [1, 2, 3, 4].map((i) => LEFT + (i * (RIGHT - LEFT)) / 5);
  const arch = (x: number) => `M${x} 300V190A61 61 0 0 1 ${x + 122} 190V300`;
  const bar = 'fill="none" stroke="#fff" stroke-linecap="round"';
  const sides = [LEFT - 34, LEFT - 92, RIGHT + 34, RIGHT + 92];
  const { left, right } = EDGE;
  return `<g opacity=".78"><path d="M${left} 560Q-120 430 90 556T420 540T700 552T${right} 520V${EDGE.bottom}H${left}z" fill="#B4E29C"/>${trees.join('')}</g>${clouds.join('')}
<path d="M${left} 640Q-100 560 70 572T375 572T680 568T${right} 640V${EDGE.bottom}H${left}z" fill="#8FCF7C" fill-opacity=".85"/>
<g stroke-width="9">${[LEFT, ...columns].map((x) => `<path d="${arch(x)}" ${bar}/>`).join('')}<path d="M${LEFT} 128H${RIGHT}M${LEFT} 404H${RIGHT}" ${bar}/></g>
<g stroke-width="13">${columns.map((x) => `<path d="M${x} ${EDGE.top}V${RAIL}" ${bar}/>`).join('')}</g>
<g stroke-width="14">${[LEFT, RIGHT].map((x) => `<path d="M${x} ${EDGE.top}V${RAIL}" ${bar}/>`).join('')}</g>
${bands(122, 134, 'fill="#fff"')}${bands(398, 411, 'fill="#fff"')}
<g stroke-width="15">${sides.map((x) => `<path d="M${x} ${EDGE.top}V${side(x, RAIL)}" ${bar}/>`).join('')}</g>`;
}

function lower(panels: RoomLooks['panels'], line: string): string {
  const [top, bottom] = [RAIL + 8, FOOT - 18];
  const width = RIGHT - LEFT;
  if (panels === 'tiles') {
    const rows = [0, 1, 2].flatMap((row) =>
      Array.from({ length: 13 }, (_, i) => {
        const left = LEFT + i * 50 - (row % 2) * 25;
        const from = Math.max(LEFT, left + 2);
        const to = Math.min(RIGHT, left + 48);
        return to - from < 6
          ? ''
          : `<rect x="${from}" y="${top + 4 + row * 41}" width="${to - from}" height="37" rx="7" fill="#fff" fill-opacity="${(i * 5 + row * 3) % 7 === 0 ? 0.35 : 0.85}"/>`;
      }),
    );
    return `<rect x="${LEFT}" y="${top}" width="${width}" height="${bottom - top}" fill="${line}" fill-opacity=".55"/>${rows.join('')}`;
  }
  if (panels === 'boards') {
    return Array.from({ length: 15 }, (_, i) => {
      const x = LEFT + ((i + 1) * width) / 16;
      return `<path d="M${x} ${top + 6}V${bottom - 2}" stroke="${line}" stroke-opacity=".5" stroke-width="4"/>`;
    }).join('');
  }
  return [84, 183, 282, 381, 480, 579]
    .map(
      (x) =>
        `<rect x="${x}" y="636" width="87" height="92" rx="10" fill="${line}" fill-opacity=".1" stroke="${line}" stroke-opacity=".5" stroke-width="5"/>`,
    )
    .join('');
}

function ground(floor: RoomLooks['floor']): string {
  if (floor === 'planks') {
    const seams = Array.from({ length: 13 }, (_, i) => 138 + (i - 2) * 67.8).filter(
      (x) => x > LEFT - 60 && x < RIGHT + 60,
    );
    const lines = seams.map((x) => `<path d="M${x} ${FOOT}L${onFloor(x, EDGE.bottom)} ${EDGE.bottom}"/>`);
    // The ends of the floor boards.
    const ends = seams.slice(0, -1).map((x, i) => {
      const y = FOOT + 40 + ((i * 137) % 420);
      return `<path d="M${onFloor(x, y)} ${y}H${onFloor(x + 67.8, y)}"/>`;
    });
    return `<g stroke="#7C4330" stroke-width="3" stroke-opacity=".24">${[...lines, ...ends].join('')}</g>`;
  }
  const rows = [0, 34, 76, 128, 192, 270, 364, 478, 616, 800].map((down) => FOOT + down);
  return rows
    .slice(0, -1)
    .flatMap((y, row) =>
      Array.from({ length: 16 }, (_, i) => {
        if ((i + row) % 2) return '';
        const x = MIDDLE + (i - 8) * 76;
        const next = rows[row + 1] ?? y;
        return shape(
          [
            [onFloor(x, y), y],
            [onFloor(x + 76, y), y],
            [onFloor(x + 76, next), next],
            [onFloor(x, next), next],
          ],
          'fill="#fff" fill-opacity=".3"',
        );
      }),
    )
    .join('');
}

/** The ceiling. Only tall screens show it. */
function ceiling(shade: string): string {
  const { left, right, top } = EDGE;
  const up = (x: number, from: number) => from - (x < LEFT ? LEFT - x : x - RIGHT) * 1.1;
  const band = (from: number, to: number, paint: string) =>
    shape(
      [
        [left, up(left, from)],
        [LEFT, from],
        [RIGHT, from],
        [right, up(right, from)],
        [right, up(right, to)],
        [RIGHT, to],
        [LEFT, to],
        [left, up(left, to)],
      ],
      paint,
    );
  return `${band(top - 400, CEILING, 'fill="#FFF9EE"')}${band(CEILING, CEILING + 26, 'fill="#fff"')}${band(CEILING + 26, CEILING + 33, `fill="${shade}" fill-opacity=".7"`)}`;
}

/**
 * Draws a room without furniture, in a colour scheme. `things` are drawn on top. Positions are those of the 750 x 1334
 * room.
 */
export function roomWalls(scheme: WallScheme, ...things: readonly string[]): Picture {
  const [top, bottom, left, right, back, front] = schemes[scheme];
  const { paper, floor, panels, base = '#FFF9EE', sunny } = LOOKS[scheme];
  const { left: x0, top: y0, right: x1, bottom: y1 } = EDGE;
  const width = x1 - x0;
  const floorShape = `M${LEFT} ${FOOT}H${RIGHT}L${x1} ${side(x1, FOOT)}V${y1 + 300}H${x0}V${side(x0, FOOT)}z`;
  const svg = `<defs>
<linearGradient id="wall" gradientUnits="userSpaceOnUse" x1="0" y1="0" x2="0" y2="${FOOT}"><stop offset="0" stop-color="${top}"/><stop offset="1" stop-color="${bottom}"/></linearGradient>
<linearGradient id="floor" gradientUnits="userSpaceOnUse" x1="0" y1="${FOOT}" x2="0" y2="1334"><stop offset="0" stop-color="${back}"/><stop offset="1" stop-color="${front}"/></linearGradient>
<linearGradient id="cornerl" x1="1" x2="0" y1="0" y2="0"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".1"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></linearGradient>
<linearGradient id="cornerr" x1="0" x2="1" y1="0" y2="0"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".1"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></linearGradient>
<linearGradient id="under" x1="0" x2="0" y1="0" y2="1"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".2"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></linearGradient>
<linearGradient id="sun" x1="0" x2="0" y1="0" y2="1"><stop offset="0" stop-color="#FFF6D0" stop-opacity=".42"/><stop offset="1" stop-color="#FFF6D0" stop-opacity=".1"/></linearGradient>
<pattern id="paper" width="56" height="56" patternUnits="userSpaceOnUse">${paper === 'glass' ? '' : papers[paper]}</pattern>
<filter id="soft" x="-20%" y="-20%" width="140%" height="140%"><feGaussianBlur stdDeviation="7"/></filter><clipPath id="ground"><path d="${floorShape}"/></clipPath></defs>
<rect x="${x0}" y="${y0}" width="${width}" height="${y1 - y0}" fill="url(#wall)"/>
${
  paper === 'glass'
    ? garden()
    : `<rect x="${LEFT}" y="${y0}" width="${RIGHT - LEFT}" height="${RAIL - y0}" fill="url(#paper)"/>
<rect x="${x0}" y="${y0}" width="${LEFT - x0}" height="${y1 - y0}" fill="${left}"/>
<rect x="${RIGHT}" y="${y0}" width="${x1 - RIGHT}" height="${y1 - y0}" fill="${right}"/>`
}
<rect x="${LEFT - 60}" y="${y0}" width="60" height="${y1 - y0}" fill="url(#cornerl)"/>
<rect x="${RIGHT}" y="${y0}" width="60" height="${y1 - y0}" fill="url(#cornerr)"/>
${bands(RAIL, FOOT, `fill="${base}" fill-opacity=".78"`)}
${bands(RAIL - 9, RAIL + 7, 'fill="#fff"')}
${bands(FOOT - 18, FOOT, 'fill="#fff"')}
<rect x="${LEFT}" y="${RAIL}" width="${RIGHT - LEFT}" height="${FOOT - RAIL}" fill="${base}"/>
${lower(panels, left)}
<rect x="${LEFT}" y="${RAIL - 10}" width="${RIGHT - LEFT}" height="16" rx="4" fill="#fff"/>
<rect x="${LEFT}" y="${RAIL + 6}" width="${RIGHT - LEFT}" height="5" fill="${left}" fill-opacity=".6"/>
<rect x="${LEFT}" y="${FOOT - 18}" width="${RIGHT - LEFT}" height="20" fill="#fff"/>
${ceiling(left)}
<path d="${floorShape}" fill="url(#floor)"/>
<g clip-path="url(#ground)">${ground(floor)}
${sunny ? '<path d="M214 800L344 800L470 1120L250 1120z" fill="url(#sun)" filter="url(#soft)"/>' : ''}
<rect x="${x0}" y="${FOOT}" width="${width}" height="26" fill="url(#under)"/></g>${things.join('')}`;
  return drawing(`walls-${scheme}`, [x0, y0, width, y1 - y0], svg, { scale: 1.14, whole: true });
}

/** A terrace by the river at sunset, with the same size as the rooms. */
export function riverDeck(): Picture {
  const { left, top, right, bottom } = EDGE;
  const width = right - left;
  const BANK = 560;
  const cloud = (x: number, y: number, size: number, paint: string) =>
    `<g transform="translate(${x} ${y}) scale(${size})" fill="${paint}"><rect x="-120" y="-14" width="240" height="30" rx="15"/><circle cx="-50" cy="-18" r="32"/><circle cx="6" cy="-30" r="42"/><circle cx="62" cy="-14" r="26"/></g>`;
  const planks = Array.from({ length: 27 }, (_, i) => MIDDLE + (i - 13) * 67.8);
  const posts = Array.from({ length: 15 }, (_, i) => MIDDLE + (i - 7) * 96);
  const glints = Array.from({ length: 15 }, (_, i) => {
    const y = BANK + 12 + i * 11;
    const half = 26 + ((i * 37) % 46) + i * 3;
    return `<path d="M${470 - half + ((i * 23) % 30)} ${y}H${470 + half}"/>`;
  });
  const svg = `<defs><linearGradient id="dusk" gradientUnits="userSpaceOnUse" x1="0" y1="${top}" x2="0" y2="${BANK}"><stop offset="0" stop-color="#6E86DE"/><stop offset=".45" stop-color="#C79BE2"/><stop offset=".72" stop-color="#FFA9A2"/><stop offset="1" stop-color="#FFE0A3"/></linearGradient>
<linearGradient id="water" gradientUnits="userSpaceOnUse" x1="0" y1="${BANK}" x2="0" y2="780"><stop offset="0" stop-color="#F5B3A8"/><stop offset=".3" stop-color="#8FA4E0"/><stop offset="1" stop-color="#4A86CF"/></linearGradient>
<linearGradient id="deck" gradientUnits="userSpaceOnUse" x1="0" y1="${FOOT}" x2="0" y2="1334"><stop offset="0" stop-color="#C98A62"/><stop offset="1" stop-color="#EDBE90"/></linearGradient>
<linearGradient id="under" x1="0" x2="0" y1="0" y2="1"><stop offset="0" stop-color="#4A2A3C" stop-opacity=".24"/><stop offset="1" stop-color="#4A2A3C" stop-opacity="0"/></linearGradient>
<radialGradient id="evening"><stop offset="0" stop-color="#FFF6CF" stop-opacity=".95"/><stop offset=".3" stop-color="#FFE9A8" stop-opacity=".55"/><stop offset="1" stop-color="#FFE0A3" stop-opacity="0"/></radialGradient></defs>
<rect x="${left}" y="${top}" width="${width}" height="${BANK - top + 2}" fill="url(#dusk)"/>
${cloud(170, 250, 0.9, '#FFD0C4')}${cloud(560, 190, 1.1, '#F3B6D2')}${cloud(360, 400, 0.7, '#FFE3C4')}${cloud(-140, 330, 1.2, '#F7BBCB')}${cloud(900, 360, 1.2, '#FFD0C4')}
<circle cx="470" cy="${BANK - 20}" r="230" fill="url(#evening)"/><circle cx="470" cy="${BANK - 30}" r="62" fill="#FFF3C0"/>
<path d="M${left} 520Q-150 470 0 516T300 512T560 522T800 500T${right} 520V${BANK + 4}H${left}z" fill="#C99AC6"/><path d="M${left} 548Q-120 516 60 542T380 546T700 540T${right} 546V${BANK + 8}H${left}z" fill="#8F9A7E"/>
<rect x="${left}" y="${BANK}" width="${width}" height="240" fill="url(#water)"/>
<g stroke="#FFF3C0" stroke-opacity=".75" stroke-width="5" stroke-linecap="round">${glints.join('')}</g>
<g fill="none" stroke="#fff" stroke-opacity=".35" stroke-width="4" stroke-linecap="round"><path d="M40 590h60M140 622h90M-120 610h110M230 584h50M640 600h80M760 630h130M900 590h70M60 654h80"/></g>
<path d="M${left} ${FOOT}H${right}V${bottom + 300}H${left}z" fill="url(#deck)"/>
<g stroke="#7C4330" stroke-width="3" stroke-opacity=".26">${planks.map((x) => `<path d="M${x} ${FOOT}L${onFloor(x, bottom)} ${bottom}"/>`).join('')}</g>
<rect x="${left}" y="${FOOT}" width="${width}" height="30" fill="url(#under)"/>
<g fill="#fff">${posts.map((x) => `<rect x="${x - 7}" y="652" width="14" height="116" rx="6"/><rect x="${x - 7}" y="652" width="4" height="116" rx="2" fill="#E9C9C4"/>`).join('')}<rect x="${left}" y="640" width="${width}" height="20" rx="8"/><rect x="${left}" y="656" width="${width}" height="5" fill="#E9C9C4"/><rect x="${left}" y="706" width="${width}" height="11" rx="5"/><rect x="${left}" y="752" width="${width}" height="16" rx="6"/></g>${sticker('1f6df', 248, 706, 92)}`;
  return drawing('walls-river-deck', [left, top, width, bottom - top], svg, { scale: 1.14, whole: true });
}
