// Figures of the cooking contest, by asset path.
import { cookingCup, toque } from '#content/art/chef';
import { stove } from './recipes/chef.mjs';
import { entrance, offer } from './recipes/prizes.mjs';

const ENTRANCES = 'remote/-activity/entrybuttons-j/spine';

export const chefFigures = {
  'remote/-activity/-chef/exchange/spine/cook': stove,
  [`${ENTRANCES}/KitchenGodtxzIcon`]: () => entrance({ name: 'idle', thing: toque }),
  [`${ENTRANCES}/KitchenGodphbIcon`]: () => entrance({ name: 'idle', thing: cookingCup, gesture: 'tilt' }),
  'remote/-passCard/remind/spine/ChefPopUp': () =>
    offer({ looks: { head: '1f437', coat: 'blue', apron: 'milk' }, thing: toque }),
};
