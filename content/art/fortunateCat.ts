// The lucky cat in three dresses: the better the order, the finer the cat.
import type { AtlasPlan } from './atlases';
import { drawing, emoji, oval, type Picture, path, sticker } from './pictures';

const cat = (level: number, ...worn: readonly string[]): Picture =>
  drawing(`lucky-cat-${level}`, [-56, -62, 112, 116], sticker('1f431', 0, 2, 92) + worn.join(''), { whole: true });

const bell = path('M-34 36Q0 56 34 36L32 46Q0 66 -32 46z', 'coral', 'c1') + oval(0, 50, 10, 10, 'gold', 'c1');

export const luckyCats: readonly Picture[] = [
  cat(1, bell),
  cat(2, bell, sticker('1fa99', 34, 34, 46)),
  cat(3, bell, sticker('1f451', 0, -40, 44), sticker('1f48e', 36, 34, 42)),
];

export const fortunateCatAtlases: { readonly [path: string]: AtlasPlan } = {
  'remote/-activity/fortunateCat/texture': {
    frames: {
      ...Object.fromEntries(luckyCats.map((each, i) => [`zcm${i + 1}`, each])),
      coin: emoji('1fa99', 60),
    },
  },
};
