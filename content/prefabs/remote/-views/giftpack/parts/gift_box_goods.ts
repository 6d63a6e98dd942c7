import { goodsCell } from '../../../../kit/packs';

export default goodsCell('gift', '×2');
