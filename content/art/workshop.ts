// Pictures of the workshop event: the cog, the workbench, and the halls.
import type { AtlasPlan } from './AtlasPlan';
import { toque } from './chef';
import { drawing, group, kit, oval, type Picture, placed, rect, sticker } from './pictures';

const teeth = (radius: number, size: number, colour: string): string =>
  Array.from({ length: 8 }, (_, i) =>
    group(`rotate(${i * 45})`, rect(-size / 2, -radius, size, size, size * 0.28, colour, 'c1')),
  ).join('');

/** A golden cog with a heart. Cogs are the points of the workshop event. */
export const cog: Picture = drawing(
  'workshop-cog',
  [-50, -50, 100, 100],
  teeth(46, 23, '#FFB128') +
    oval(0, 0, 36, 36, 'gold', 'c2') +
    oval(0, 0, 24, 24, '#FFF7E8', '') +
    sticker('2764-fe0f', 0, 1, 32),
);
export const smallCog: Picture = drawing(
  'workshop-cog-small',
  [-30, -30, 60, 60],
  group('scale(.56)', teeth(46, 23, '#FFB128') + oval(0, 0, 36, 36, 'gold', 'c2') + oval(0, 0, 15, 15, '#B0683A', '')),
);

/** Tools on the wall above the bench, 518 x 234 with rounded corners. */
const wall = drawing(
  'workshop-wall',
  [-259, -117, 518, 234],
  `<clipPath id="wall"><rect x="-259" y="-117" width="518" height="234" rx="24"/></clipPath><g clip-path="url(#wall)"><rect x="-259" y="-117" width="518" height="234" fill="#FFE3B8"/><path d="${[-173, -86, 0, 86, 173].map((x) => `M${x} -117V117`).join('')}" stroke="#F4C78A" stroke-width="4"/></g>` +
    rect(-226, -98, 452, 92, 16, '#E9B173', 'c1') +
    Array.from(
      { length: 40 },
      (_, i) =>
        `<circle cx="${-208 + (i % 20) * 22}" cy="${i < 20 ? -80 : -24}" r="3" fill="#B0683A" fill-opacity=".4"/>`,
    ).join('') +
    [
      ['1f528', -203, -14],
      ['1fa9a', -66, 12],
      ['2702-fe0f', 72, 0],
      ['1f527', 203, 14],
    ]
      .map(([code, x, turn]) => group(`translate(${x} -52) rotate(${turn})`, sticker(String(code), 0, 0, 60)))
      .join(''),
);
const bench = drawing(
  'workshop-bench',
  [-240, -44, 480, 92],
  rect(-206, -8, 34, 54, 8, 'dark', 'c1') +
    rect(172, -8, 34, 54, 8, 'dark', 'c1') +
    rect(-172, -2, 344, 34, 8, '#C98A55', 'c1') +
    rect(-232, -34, 464, 32, 14, 'wood', 'c2'),
);

/** Area of a hall: left, top, width, height. */
const HALL = [-303, -148, 606, 296] as const;
const hall = (name: string, ground: string, lines: string): Picture =>
  drawing(
    name,
    HALL,
    `<clipPath id="hall"><rect x="-303" y="-148" width="606" height="296" rx="28"/></clipPath><g clip-path="url(#hall)"><rect x="-303" y="-148" width="606" height="296" fill="${ground}"/>${lines}` +
      Array.from({ length: 10 }, (_, i) =>
        group(
          `translate(-154 10) rotate(${i * 36})`,
          '<path d="M0 0L-34 -520H34Z" fill="#FFFFFF" fill-opacity=".34"/>',
        ),
      ).join('') +
      placed(kit('garland'), 0, -104) +
      '</g>',
  );
const counter = (name: string, top: string, front: string, things: readonly [string, string]): Picture =>
  drawing(
    name,
    [-303, -84, 606, 124],
    `<clipPath id="foot"><path d="M-303 -40H303V12A28 28 0 0 1 275 40H-275A28 28 0 0 1 -303 12Z"/></clipPath><g clip-path="url(#foot)">${rect(-310, -6, 620, 60, 0, front, '')}${rect(-310, -30, 620, 32, 10, top, 'c2')}</g>${sticker(things[0], -266, -46, 60)}${sticker(things[1], -36, -46, 60)}`,
  );
const stripes = (colour: string, gap: number): string =>
  `<path d="${Array.from({ length: Math.floor(606 / gap) }, (_, i) => `M${(i + 1) * gap - 303} -148V148`).join('')}" stroke="${colour}" stroke-width="4"/>`;
const halls = {
  hall_maker: hall('hall-of-makers', '#FFD489', stripes('#F4B968', 86)),
  hall_cook: hall('hall-of-cooks', '#9FDDCB', stripes('#BDEBDD', 60)),
  bench_maker: counter('bench-of-makers', 'wood', '#C98A55', ['1f528', '1f9f8']),
  bench_cook: counter('bench-of-cooks', 'milk', '#FB8C74', ['1f958', '1f370']),
};

export const workshopAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/-workShop/settle/hall': { frames: halls },
  'gameassets/-views/task-3/textures/task_texture': { frames: {}, rare: { icon_18: cog } },
  'remote/-activity/-workShop/settle/texture': {
    frames: {
      res_icon: cog,
      wall,
      bench,
      icon_star: drawing('settled-star', [-50, -50, 100, 100], sticker('2b50', 0, 0, 92)),
      icon_hat: toque,
      level_bg_enough: kit('round-gold'),
      level_bg_normal: kit('round-grey'),
    },
  },
};
