import { newDay } from '#activity/day/newDay';
import { produced } from '#board/boardMoments';
import { Entry } from '#framework/Entry';

/* Where the wheel takes part in the game. */

const rules = () => Entry.getController('GoddessDayController');

produced.attach('GoddessDayController', (result, at) => rules()?.earnShell(result, at));
newDay.attach('GoddessDayController', () => rules()?.renewGift());
