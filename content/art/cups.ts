// Pictures of the cups: trophies, points, parcels and rooms. For a new cup, add its id to `cupIds` and an entry to `cups`.
import type { AtlasPlan } from './AtlasPlan';
import { cupIds } from './measures';
import { drawing, emoji, group, kit, oval, type Picture, path, placed, rect, sticker, word } from './pictures';

interface CupLook {
  /** The trophy, with the origin at its foot. */
  readonly trophy: Picture;
  /** Emoji code of the points that the cup's pass counts. */
  readonly point: string;
  /** A view of the cup's room, 250 x 200 around the origin. */
  readonly scene: string;
  /** Emoji codes of the things to the left and right of the kiosk window. */
  readonly shelf: readonly [left: string, right: string];
  /** Colours of the parcels: paper and seal. */
  readonly paper: readonly [box: string, seal: string];
}

/** The foot of all trophies. `handles` and `bowl` are the other shared parts. */
const stand =
  path('M-66 0Q-66 -26 -44 -28H44Q66 -26 66 0Q66 8 56 8H-56Q-66 8 -66 0z', 'dark', 'c2') +
  rect(-32, -20, 64, 20, 8, 'gold', 'c1') +
  rect(-13, -66, 26, 44, 10, 'gold', 'c2');
const handles =
  '<g fill="none" stroke="#D97B18" stroke-width="20" stroke-linecap="round"><path d="M-62 -148Q-112 -150 -104 -112Q-96 -84 -54 -90M62 -148Q112 -150 104 -112Q96 -84 54 -90"/></g><g fill="none" stroke="#FFD65C" stroke-width="12" stroke-linecap="round"><path d="M-62 -148Q-112 -150 -104 -112Q-96 -84 -54 -90M62 -148Q112 -150 104 -112Q96 -84 54 -90"/></g>';
const bowl = path('M-76 -172H76Q76 -84 24 -62Q0 -54 -24 -62Q-76 -84 -76 -172z', 'gold', 'c3');

/** The trophy of the summer cup: a drink with a straw, a slice of orange and a parasol. */
const summerTrophy = drawing(
  'trophy-summer',
  [-118, -262, 236, 274],
  stand +
    handles +
    group('rotate(16 20 -170)', rect(14, -256, 13, 100, 6, 'coral', 'c1')) +
    group('rotate(-24 -40 -170)', sticker('26f1-fe0f', -44, -206, 92)) +
    bowl +
    oval(0, -172, 76, 17, '#FFF1B8', 'c1') +
    oval(0, -171, 64, 12, '#3FC3F0', '') +
    '<path d="M-44 -172q16 -6 30 0t30 0" fill="none" stroke="#fff" stroke-opacity=".8" stroke-width="4" stroke-linecap="round"/>' +
    `<circle cx="62" cy="-180" r="27" fill="#FF9A2E"/><circle cx="62" cy="-180" r="21" fill="#FFE1A0"/><g stroke="#FF9A2E" stroke-width="4"><path d="M62 -200V-160M45 -190L79 -170M79 -190L45 -170"/></g>` +
    sticker('1f41a', 0, -116, 50),
);

/** The trophy of the autumn cup: a golden cup with rice, leaves, fruit and a mushroom. */
const autumnTrophy = drawing(
  'trophy-autumn',
  [-118, -262, 236, 274],
  stand +
    handles +
    group('rotate(-20 -40 -170)', sticker('1f33e', -38, -212, 84)) +
    group('rotate(24 44 -170)', sticker('1f342', 46, -208, 74)) +
    sticker('1f347', -36, -194, 68) +
    sticker('1f344', 44, -200, 64) +
    sticker('1f34e', 4, -210, 70) +
    bowl +
    path('M-78 -176H78Q86 -176 86 -167T78 -158H-78Q-86 -158 -86 -167T-78 -176z', '#FFE28A', 'c1') +
    sticker('1f341', 0, -114, 62),
);

/** The rounded frame of the room views. */
const FRAME = '<clipPath id="frame"><rect x="-125" y="-100" width="250" height="200" rx="26"/></clipPath>';
const bayView =
  FRAME +
  '<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#5CC4F5"/><stop offset="1" stop-color="#E4F9FF"/></linearGradient><g clip-path="url(#frame)"><rect x="-125" y="-100" width="250" height="120" fill="url(#air)"/><rect x="-125" y="-8" width="250" height="70" fill="#4CC8E4"/><path d="M-125 30Q-60 4 10 30T125 34V100H-125z" fill="#FBD596"/><path d="M-125 26Q-60 0 10 26T125 30" fill="none" stroke="#fff" stroke-width="6"/><path d="M-104 6h40M30 2h50M-20 14h30" stroke="#fff" stroke-opacity=".7" stroke-width="4" stroke-linecap="round"/></g>' +
  sticker('1f334', -88, -4, 110) +
  sticker('1f31e', 86, -66, 52);

const lakeView =
  FRAME +
  '<linearGradient id="air" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#79C3EE"/><stop offset="1" stop-color="#FFF1D2"/></linearGradient><g clip-path="url(#frame)"><rect x="-125" y="-100" width="250" height="120" fill="url(#air)"/><g fill="#F0843C"><circle cx="-110" cy="-18" r="34"/><circle cx="-16" cy="-16" r="30"/><circle cx="76" cy="-22" r="36"/></g><g fill="#F6B23E"><circle cx="-62" cy="-22" r="32"/><circle cx="28" cy="-20" r="28"/><circle cx="122" cy="-14" r="32"/></g><rect x="-125" y="-4" width="250" height="70" fill="#5CB4CF"/><path d="M-104 10h40M30 6h50M-20 20h30" stroke="#fff" stroke-opacity=".7" stroke-width="4" stroke-linecap="round"/><path d="M-125 34Q-60 8 10 34T125 38V100H-125z" fill="#C2C75A"/></g>' +
  sticker('26fa', -74, 30, 84) +
  sticker('1f341', 90, -70, 40);

export const cups = {
  1450001: {
    trophy: summerTrophy,
    point: '1f379',
    scene: bayView,
    shelf: ['1f6df', '1f965'],
    paper: ['#FFD99A', '#3FB8D8'],
  },
  1450002: {
    trophy: autumnTrophy,
    point: '1f341',
    scene: lakeView,
    shelf: ['1fab5', '1f33b'],
    paper: ['#F8C48C', '#A8433F'],
  },
} as const satisfies { readonly [id in (typeof cupIds)[number]]: CupLook };

const each = (make: (id: string, cup: CupLook) => { readonly [name: string]: Picture }) =>
  Object.assign({}, ...cupIds.map((id) => make(id, cups[id]))) as { [name: string]: Picture };

/** Returns the trophy in the centre of a square of `size` pixels. */
const small = (name: string, { trophy }: CupLook, size: number): Picture =>
  drawing(name, [-size / 2, -size / 2, size, size], placed(trophy, 0, size * 0.46, (size * 0.92) / 270));

/** Returns the usual parcel with the colours of the cup. */
const parcel = (id: string, [box, seal]: CupLook['paper']): Picture =>
  kit('tile-box', {}, { name: `parcel-${id}`, wrap: (svg) => recoloured(svg, box, seal) });

/** The covers of hidden items, by cup. */
export const parcels = each((id, { paper }) => ({ [id]: parcel(id, paper) }));

/** Replaces the brown colours of a parcel by shades of `box`, and the red ones by shades of `seal`. */
function recoloured(svg: string, box: string, seal: string): string {
  const shade = (tone: string, to: string) => mix(to, tone);
  return svg.replace(/#[0-9A-F]{6}/gi, (tone) => {
    const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(tone.slice(at, at + 2), 16));
    if (red > 240 && green > 240 && blue > 220) return tone;
    return red - green > 100 ? shade(tone, seal) : shade(tone, box);
  });
}
/** Returns `colour`, made lighter or darker to match `tone`. */
function mix(colour: string, tone: string): string {
  const parts = (text: string) => [1, 3, 5].map((at) => Number.parseInt(text.slice(at, at + 2), 16));
  const light = (text: string) => parts(text).reduce((sum, part, i) => sum + part * ([0.3, 0.59, 0.11][i] ?? 0), 0);
  const by = Math.min(1.25, light(tone) / light(colour));
  const hex = (part: number) =>
    Math.min(255, Math.round(part * by))
      .toString(16)
      .padStart(2, '0');
  return `#${parts(colour).map(hex).join('')}`;
}

/** The wall of the cup's kiosk. Only tall screens show it. */
const wall = (id: string, { scene, shelf }: CupLook): Picture =>
  drawing(
    `cup-wall-${id}`,
    [-375, -190, 750, 340],
    rect(-156, -124, 312, 248, 34, 'milk') +
      group('scale(1.13)', scene) +
      rect(-176, 104, 352, 26, 12, 'milk') +
      placed(kit('garland'), 0, -136, 1.2) +
      shelf
        .map((thing, i) => {
          const x = i ? 276 : -276;
          return rect(x - 66, 100, 132, 20, 10, 'wood') + sticker(thing, x, 50, 108);
        })
        .join(''),
    { whole: true },
  );

const plinth = (name: string, words: string): Picture =>
  drawing(
    name,
    [-84, -34, 168, 72],
    rect(-74, -26, 148, 50, 14, 'wood', 'c2') + rect(-46, -14, 92, 26, 9, 'gold', 'c1') + words,
  );
/** A trophy that the player has not won yet. */
const waiting = drawing(
  'trophy-waits',
  [-118, -262, 236, 274],
  `<g opacity=".5">${group('', stand, handles, bowl).replace(/url\(#(gold|dark)\)|#FFD65C|#D97B18/g, '#C9B49C')}</g>${sticker('2753', 0, -118, 62)}`,
);

const achievements = { 1: '26a1', 2: '1f9fa', 3: '1f4dc' };
const signs = (name: string, size: number): { readonly [name: string]: Picture } =>
  Object.fromEntries(Object.entries(achievements).map(([kind, code]) => [`${name}_${kind}`, emoji(code, size)]));

export const cupAtlases: { readonly [path: string]: AtlasPlan } = {
  ...Object.fromEntries(
    cupIds.map((id) => [`remote/-cup/wall/textures/wall_${id}`, { frames: { wall: wall(id, cups[id]) } }]),
  ),
  'gameassets/-views/task-3/textures/task_texture': {
    frames: {},
    rare: each((id, cup) => ({
      [`cup_limit_${id}`]: small(`limit-${id}`, cup, 116),
      [`cup_pass_${id}`]: emoji(cup.point, 60),
    })),
  },
  'gameassets/-views/board-2/textures/board_textures': {
    frames: {},
    rare: each((id, cup) => ({
      [`cup_invisible_${id}`]: parcel(id, cup.paper),
      [`cup_sealed_${id}`]: kit('over-ice'),
      [`task_list_${id}`]: small(`list-${id}`, cup, 84),
    })),
  },
  'remote/-cup/cuplist/textures/cupList': {
    frames: {
      ...each((id, cup) => ({
        [`cup_list_bg_${id}`]: drawing(
          `cup-view-${id}`,
          [-128, -126, 256, 232],
          cup.scene + placed(cup.trophy, 22, 92, 0.72),
        ),
      })),
      pass_suo: emoji('1f512', 84),
      pass_suo2: emoji('1f513', 84),
      tag_event: drawing('tag-event', [-60, -22, 120, 44], rect(-56, -18, 112, 36, 18, 'coral', 'c1')),
      tag_own: drawing('tag-own', [-60, -22, 120, 44], rect(-56, -18, 112, 36, 18, 'blue', 'c1')),
    },
  },
  'remote/-cup/intro/textures/cup_intro': { frames: signs('achieve_icon', 92) },
  'remote/-cup/task/textures/achieve_task': { frames: signs('icon', 64) },
  'remote/-cup/mycups/textures/atlas': {
    frames: {
      ...each((id, { point }) => ({ [`icon_trophy_${id}`]: plinth(`plinth-${id}`, sticker(point, 0, -1, 26)) })),
      plinth: plinth('plinth', ''),
      icon_trophy: waiting,
      shelf: drawing('trophy-shelf', [-340, -22, 680, 48], rect(-330, -16, 660, 34, 14, 'wood')),
      ornament1: emoji('1f33f', 70),
      ornament2: emoji('1f41a', 56),
      ornament3: emoji('1f56f-fe0f', 66),
    },
  },
};

/** For each cup, the title of the window that offers the unbought tracks of its pass. */
export const cupPassTitles = each((id) => ({ [`title_${id}`]: word('奖杯手册', 46, '#96283A') }));
