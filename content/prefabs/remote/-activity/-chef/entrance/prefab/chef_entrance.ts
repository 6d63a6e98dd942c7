import { artOf } from '../../../../../kit/art';
import { passEntrance } from '../../../../../kit/passEntrance';

const art = artOf('remote/-activity/-chef/textures/chef');

export default passEntrance('chef_entrance', {
  spine: 'remote/-activity/entrybuttons-j/spine/KitchenGodtxzIcon',
  plays: 'idle',
  figure: 'mainSpine',
  points: [art.frame('icon_hat')],
});
