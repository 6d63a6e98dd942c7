import { artOf } from '../../../../../kit/art';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('chef_rank_item', artOf('remote/-activity/-chef/textures/chef').frame('icon_hat'));
