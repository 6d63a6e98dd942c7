// The workshop: its cog, what it sells, and the marks on the way to a run's rewards.
import type { AtlasPlan } from './atlases';
import { toque } from './chef';
import { drawing, group, kit, oval, type Picture, rect, sticker } from './pictures';

const teeth = (radius: number, size: number, colour: string): string =>
  Array.from({ length: 8 }, (_, i) =>
    group(`rotate(${i * 45})`, rect(-size / 2, -radius, size, size, size * 0.28, colour, 'c1')),
  ).join('');

/** What orders of the workshop pay: a golden cog with a heart. */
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

export const workshopAtlases: { readonly [path: string]: AtlasPlan } = {
  'gameassets/-views/task-3/textures/task_texture': { frames: {}, rare: { icon_18: cog } },
  'remote/-activity/-workShop/settle/texture': {
    frames: {
      res_icon: cog,
      icon_star: drawing('settled-star', [-50, -50, 100, 100], sticker('2b50', 0, 0, 92)),
      icon_hat: toque,
      level_bg_enough: kit('round-gold'),
      level_bg_normal: kit('round-grey'),
    },
  },
};
