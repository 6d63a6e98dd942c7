import { artOf } from '../../../../../kit/art';
import { passEntrance } from '../../../../../kit/passEntrance';

export default passEntrance('bp_task_view', {
  spine: 'remote/-activity/-mainLineBp/mainboard/spine/LittleCake',
  plays: 'LittleCake',
  figure: 'mainSpine$sp.Skeleton',
  counts: false,
  points: [artOf('remote/-activity/-mainLineBp/floatingtask/textures/tex').frame('point')],
});
