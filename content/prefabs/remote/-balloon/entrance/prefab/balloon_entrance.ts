import { boardFrame } from '../../../../kit/cells';
import { passEntrance } from '../../../../kit/passEntrance';

export default passEntrance('balloon_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/qwyqs',
  plays: 'idle',
  figure: 'balloons',
  points: [boardFrame('balloon'), boardFrame('balloon_limit')],
});
