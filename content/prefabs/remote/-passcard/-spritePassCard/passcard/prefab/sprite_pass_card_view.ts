import { artOf } from '../../../../../kit/art';
import { climbScreen } from '../../../../../kit/climb';

const FOLDER = 'remote/-passcard/-spritePassCard/passcard';
const art = artOf('remote/-activity/-workShop/settle/texture');

/** The pass of the workshop event, with a character who flies up with a kite. */
export default climbScreen('sprite_pass_card_view', {
  folder: `${FOLDER}/prefab`,
  title: '手作工坊',
  marker: `${FOLDER}/spine/marker`,
  markerScale: 0.48,
  flourish: [`${FOLDER}/spine/huahua`, 'an'],
  points: art.frame('res_icon'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
});
