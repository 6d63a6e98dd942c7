// Figures (skeletal animations) of the candy town event, by asset path.
import { candyHouse, candyJar, houses } from '#content/art/candyTown';
import { emoji } from '#content/art/pictures';
import { candyCar, houseFlag, sweetHouse, townClouds } from './recipes/candyTown.mjs';
import { offer } from './recipes/prizes.mjs';
import { calling, small } from './recipes/savings.mjs';

const HOME = 'remote/-candy/adventure/spine';
const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';

const looks = { head: '1f430', coat: 'coral', apron: 'milk' };

export const candyTownFigures = {
  ...Object.fromEntries(houses.map((_, i) => [`${HOME}/house_${i + 1}`, () => sweetHouse(i)])),
  [`${HOME}/car`]: candyCar,
  [`${HOME}/qizi`]: houseFlag,
  [`${HOME}/yun`]: townClouds,
  [`${ENTRANCES}/fengche2`]: () => calling('idle', small(candyHouse), 'sway', [['1f36d', 34, 30, 48]]),
  [`${ENTRANCES}/candypass`]: () => calling('idle', emoji('1f4d7', 92), 'sway', [['1f36c', 34, -30, 46]]),
  [`${ENTRANCES}/qiyuji`]: () => calling('idle', small(candyJar), 'shake'),
  'remote/-passCard/remind/spine/dafenche': () => {
    const { animations, ...rabbit } = offer({ looks, thing: emoji('1f36d', 130) });
    return { ...rabbit, chains: ['animation*'], animations: { animation: animations.idle } };
  },
};
