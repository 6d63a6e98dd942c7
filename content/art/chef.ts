// Pictures of the cooking contest: the hats that its orders give, and pictures for its windows.
import type { AtlasPlan } from './AtlasPlan';
import { machineIcons } from './kitchen';
import { drawing, oval, type Picture, path, rect, sticker } from './pictures';

const cap =
  oval(-23, -14, 21, 19, 'milk', 'c1') +
  oval(23, -14, 21, 19, 'milk', 'c1') +
  oval(0, -22, 26, 23, 'milk', 'c1') +
  path('M-31 -10L-26 26H26L31 -10Z', 'milk', 'c1') +
  '<path d="M-11 -2L-9 14M11 -2L9 14" stroke="#D9BDA4" stroke-width="4" stroke-linecap="round"/>' +
  rect(-30, 16, 60, 20, 9, 'coral', 'c1');

/** A cook's hat. Orders of the cooking contest give such hats as points. */
export const toque: Picture = drawing('toque', [-50, -50, 100, 100], `<g filter="url(#rim)">${cap}</g>`);

const first = drawing(
  'first-toque',
  [-50, -50, 100, 100],
  [sticker('1f3c6', 0, 8, 78), `<g transform="translate(0 -26) scale(.52)" filter="url(#rim)">${cap}</g>`].join(''),
);
/** The icon of the cooking contest's ranking: a trophy with a cook's hat. */
export const cookingCup: Picture = first;

export const chefAtlases: { readonly [path: string]: AtlasPlan } = {
  'gameassets/-views/task-3/textures/task_texture': { frames: {}, rare: { icon_hat: toque } },
  'remote/-activity/-chef/textures/chef': {
    frames: {
      icon_hat: toque,
      icon_bolt: drawing('spent-bolt', [-50, -50, 100, 100], sticker('26a1', 0, 0, 92)),
      res_28: drawing('chef-flame', [-50, -50, 100, 100], sticker('1f525', 0, 0, 92)),
      icon2001: machineIcons['machine/icon_oven'],
      icon2002: machineIcons['machine/icon_juicer'],
    },
  },
};
