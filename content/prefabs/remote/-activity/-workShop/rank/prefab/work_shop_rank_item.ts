import { artOf } from '../../../../../kit/art';
import { rankRow } from '../../../../../kit/ranks';

export default rankRow('work_shop_rank_item', artOf('remote/-activity/-workShop/settle/texture').frame('res_icon'));
