import { doubleEnergySpent, mergeScored } from '#board/boardMoments';
import { Entry } from '#framework/Entry';

/* Where the fan meeting takes part in the game. */

const rules = () => Entry.getController('FansWarController');

mergeScored.attach('FansWarController', () => rules()?.addUserScore());
doubleEnergySpent.attach('FansWarController', () => rules()?.addUserScore());
