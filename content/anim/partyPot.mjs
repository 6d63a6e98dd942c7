// Figures of the party pot event, by asset path.
import { partyPot as picture } from '#content/art/partyPot';
import { partyPot, smallPot } from './recipes/partyPot.mjs';
import { entrance } from './recipes/prizes.mjs';
import { calling } from './recipes/savings.mjs';

const FOLDER = 'remote/-activity/-halloween';

export const partyPotFigures = {
  [`${FOLDER}/activity/spine/pinata`]: partyPot,
  [`${FOLDER}/entrance/spine/pinata`]: smallPot,
  'remote/-activity/entrybuttons-j/center/EventIcon38': () =>
    calling('EventIcon', picture(0, 128), 'sway', [['1f36c', 46, -28, 50]]),
  'remote/-activity/entrybuttons-j/spine/ThreeIcon': () =>
    entrance({ name: 'LittleIcon', thing: picture(1, 100), gesture: 'tilt' }),
};
