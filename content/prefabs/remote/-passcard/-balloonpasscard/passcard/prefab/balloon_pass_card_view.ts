import { boardFrame } from '../../../../../kit/cells';
import { climbScreen } from '../../../../../kit/climb';

const FOLDER = 'remote/-passcard/-balloonpasscard/passcard';

/** The pass of the balloon event, with a character who flies up with balloons. */
export default climbScreen('balloon_pass_card_view', {
  folder: `${FOLDER}/prefab`,
  title: '气球派对',
  marker: `${FOLDER}/spine/marker`,
  markerScale: 0.48,
  flourish: [`${FOLDER}/spine/huahua`, 'an'],
  points: boardFrame('balloon'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
});
