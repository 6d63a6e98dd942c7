import { mergeShown, produced } from '#board/boardMoments';
import { Entry } from '#framework/Entry';

/* Where the candy town takes part in the game. */

const rules = () => Entry.getController('CandyController');

mergeShown.attach('CandyController', (result, at) => rules()?.countMerge(result, at));
produced.attach('CandyController', (result, at) => rules()?.countProduction(result, at));
