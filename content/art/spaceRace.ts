// Pictures of the space race: ships, planets, and the sky between them.
import type { AtlasPlan } from './AtlasPlan';
import { chestIcon, ground, vista } from './passes';
import { type Colour, drawing, emoji, group, half, oval, type Picture, path, rect, sticker } from './pictures';

// ---- the ship, a round cabin with two fins. The origin is its foot

const FINS = 'M-34 -58C-66 -44 -74 -14 -62 2C-50 -2 -38 -10 -30 -20zM34 -58C66 -44 74 -14 62 2C50 -2 38 -10 30 -20z';
export const shipHull = (name: string, coat: Colour, fins: Colour): Picture =>
  drawing(
    name,
    [-78, -112, 156, 122],
    path(FINS, fins, 'c1') +
      rect(-18, -14, 36, 16, 7, 'dark', 'c1') +
      oval(0, -50, 48, 46, coat) +
      path('M-40 -34Q0 -16 40 -34Q36 -12 0 -8Q-36 -12 -40 -34z', fins, 'c1') +
      '<circle cx="0" cy="-27" r="8" fill="#FFF7E8"/><circle cx="0" cy="-27" r="4.500" fill="#FFC93D"/>',
  );
/** The glass in front of the pilot's head. */
export const shipGlass = drawing(
  'ship-glass',
  [-46, -46, 92, 84],
  '<path d="M-42 12A42 42 0 0 1 42 12Q0 30 -42 12z" fill="#CFF1FF" fill-opacity=".16" stroke="#fff" stroke-width="5" stroke-linejoin="round"/><path d="M-28 -12Q-20 -28 -4 -31" fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-opacity=".9"/>',
);
export const flame = drawing(
  'ship-flame',
  [-20, -4, 40, 52],
  path('M-16 0H16Q14 24 0 44Q-14 24 -16 0z', '#FF8A3D', 'c1') + path('M-8 0H8Q7 14 0 24Q-7 14 -8 0z', '#FFE07A', ''),
);

// ---- sixteen planets, each with an emoji of its speciality

interface World {
  readonly coat: Colour;
  readonly shows: string;
  readonly belt?: Colour;
}
const WORLDS: readonly World[] = [
  { coat: 'gold', shows: '1f35e' },
  { coat: 'pink', shows: '1f36d', belt: 'milk' },
  { coat: 'leaf', shows: '1f33c' },
  { coat: 'wood', shows: '1f375', belt: 'mint' },
  { coat: 'mint', shows: '1f353' },
  { coat: 'plum', shows: '1f9f6', belt: 'gold' },
  { coat: 'coral', shows: '1f35c' },
  { coat: 'blue', shows: '1f527', belt: 'coral' },
  { coat: 'milk', shows: '1f3a8' },
  { coat: 'blue', shows: '1fae7', belt: 'milk' },
  { coat: 'gold', shows: '1f3b8' },
  { coat: 'leaf', shows: '1f9f8', belt: 'pink' },
  { coat: 'mint', shows: '1f41a' },
  { coat: 'pink', shows: '1f382', belt: 'gold' },
  { coat: 'plum', shows: '1f3a0' },
  { coat: 'coral', shows: '1f451', belt: 'gold' },
];
const BELT = 'M-58 2C-84 12 -88 26 -66 28C-30 30 46 8 70 -12C84 -24 74 -32 54 -26';
const planet = ({ coat, shows, belt }: World, i: number): Picture =>
  drawing(
    `planet-${i + 1}`,
    [-92, -106, 184, 172],
    oval(0, 0, 58, 58, coat, 'c3') +
      '<g fill="#fff" fill-opacity=".28"><ellipse cx="-24" cy="22" rx="13" ry="9"/><ellipse cx="22" cy="32" rx="9" ry="6"/><ellipse cx="30" cy="-2" rx="8" ry="10"/></g>' +
      (belt ? path(BELT, 'none', '', `stroke="url(#${belt})" stroke-width="11" stroke-linecap="round"`) : '') +
      sticker(shows, 0, -52, 84),
  );
export const planets = WORLDS.map(planet);

// ---- the night sky

/** A river of stars behind the lanes of the race. */
const river = half(
  'star-river',
  740,
  760,
  '<linearGradient id="r" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#8FD8FF" stop-opacity=".85"/><stop offset=".5" stop-color="#9A8BFF" stop-opacity=".55"/><stop offset=".8" stop-color="#FF9BD0" stop-opacity=".45"/><stop offset="1" stop-color="#FF9BD0" stop-opacity="0"/></linearGradient>' +
    '<path d="M-190 -380C-260 -180 -250 -60 -320 120C-350 220 -360 300 -364 380H364C360 300 350 220 320 120C250 -60 260 -180 190 -380z" fill="url(#r)"/>' +
    [-2, -1, 0, 1]
      .map(
        (k) =>
          `<path d="M${(k + 0.5) * 82} -380C${(k + 0.5) * 102} -180 ${(k + 0.5) * 112} -60 ${(k + 0.5) * 128} 120C${(k + 0.5) * 138} 220 ${(k + 0.5) * 142} 300 ${(k + 0.5) * 144} 380" fill="none" stroke="#fff" stroke-opacity=".5" stroke-width="5" stroke-dasharray="4 22" stroke-linecap="round"/>`,
      )
      .join(''),
);
/** The edge of the next planet. */
const shore = half(
  'shore',
  760,
  220,
  '<linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FFF1C9"/><stop offset=".5" stop-color="#FFC98A"/><stop offset="1" stop-color="#F2709B" stop-opacity="0"/></linearGradient><linearGradient id="e" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".9"/><stop offset="1" stop-color="#fff" stop-opacity="0"/></linearGradient>' +
    '<path d="M-380 110C-330 -20 -180 -96 0 -96C180 -96 330 -20 380 110z" fill="url(#s)"/><path d="M-366 70C-310 -30 -170 -92 0 -92C170 -92 310 -30 366 70" fill="none" stroke="url(#e)" stroke-width="8"/>',
);
const pad = drawing(
  'launch-pad',
  [-62, -20, 124, 46],
  '<ellipse cy="8" rx="58" ry="15" fill="#4A2A3C" fill-opacity=".3"/>' +
    oval(0, 0, 56, 15, 'milk', 'c1') +
    oval(0, -3, 36, 8, 'mint', 'c1'),
);
const bubble = drawing(
  'gift-bubble',
  [-52, -52, 104, 104],
  '<circle r="46" fill="#DDF5FF" fill-opacity=".45" stroke="#fff" stroke-width="5"/><path d="M-30 -16Q-22 -32 -6 -35" fill="none" stroke="#fff" stroke-width="7" stroke-linecap="round"/>',
);
export const parcel = drawing(
  'space-parcel',
  [-50, -50, 100, 100],
  group('rotate(-8)', sticker('1f4e6', 0, 4, 88)) + sticker('1f31f', 26, -28, 36),
);
const medal = (place: number): Picture =>
  drawing(
    `space-medal-${place}`,
    [-34, -38, 68, 76],
    path('M-20 -36H-4L6 -8H-10zM20 -36H4L-6 -8H10z', place < 4 ? 'coral' : 'mint', 'c1') +
      oval(0, 10, 26, 26, (['gold', 'milk', 'wood', 'blue', 'leaf'] as const)[place - 1] ?? 'leaf', 'c1') +
      `<path data-text="${place}" data-size="30" transform="translate(0 21)" fill="#4A2A3C"/>`,
  );
/** Boxes and medals for a race of five players. */
export const prizesOfFive = Object.fromEntries(
  ([1, 2, 3, 4, 5] as const).flatMap((place) => [
    [`box_${place}`, chestIcon(place)],
    [`medal_${place}`, medal(place)],
  ]),
);

const frames = (pictures: readonly Picture[], nameOf: (i: number) => string) =>
  Object.fromEntries(pictures.map((picture, i) => [nameOf(i), picture]));

/** A piece of the starry sky. Pages repeat it. */
const starfield = drawing(
  'starfield',
  [-130, -130, 260, 260],
  Array.from({ length: 16 }, (_, i) => {
    const [x, y] = [((i * 137) % 250) - 125, ((i * 211 + 40) % 250) - 125];
    const size = [1.6, 2.4, 3.4][i % 3];
    return `<circle cx="${x}" cy="${y}" r="${size}" fill="${i % 4 ? '#FFFFFF' : '#FFE79A'}" fill-opacity="${0.3 + (i % 5) * 0.12}"/>`;
  }).join(''),
  { whole: true },
);

export const spaceRaceAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-spaceTravel/common/textures/space': {
    frames: {
      stars: starfield,
      ground: ground('space', ['#3A2E7E', '#8A5BC0']),
      vista: vista(
        'space',
        ['#3A2E7E', '#8A5BC0'],
        [
          [22, 20],
          [66, 96],
          [98, 16],
          [158, 24],
          [200, 90],
          [240, 18],
        ]
          .map(([x, y]) => `<circle cx="${x}" cy="${y}" r="1.8" fill="#FFF3C4"/>`)
          .join(''),
      ),
      river,
      shore,
      pad,
      bubble,
      parcel,
      star: emoji('1f31f', 72),
      rocket: emoji('1f680', 96),
      ...prizesOfFive,
    },
  },
  'remote/-spaceTravel/travel/textures/travel': { frames: frames(planets, String) },
};
