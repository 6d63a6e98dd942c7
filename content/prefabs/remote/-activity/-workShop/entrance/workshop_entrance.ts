import { artOf } from '../../../../kit/art';
import { passEntrance } from '../../../../kit/passEntrance';

const art = artOf('remote/-activity/-workShop/settle/texture');

export default passEntrance('workshop_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/tongxingzheng',
  plays: 'idle-zong',
  figure: 'toolbox',
  points: [art.frame('res_icon')],
});
