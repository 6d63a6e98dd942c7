import { asset } from '#engine/prefab/builder';
import { passScreen } from '../../../../../kit/passScreen';
import { frame } from '../../../../../kit/picture';

const folder = 'remote/-passcard/-newyearspasscard/passcard/prefab';

/** The pass of the event in which the player merges lights on a small board. */
export default passScreen('new_year_pass_card_view', {
  title: '灯火手册',
  host: 'remote/tasknpcspine-j/NPC5',
  colours: [0xc6ccff, 0x7884de],
  points: frame('res_36'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥18'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
