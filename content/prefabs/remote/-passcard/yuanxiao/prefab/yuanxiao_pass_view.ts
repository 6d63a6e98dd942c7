import { asset } from '#engine/prefab/builder';
import { passScreen } from '../../../../kit/passScreen';
import { frame } from '../../../../kit/picture';

const folder = 'remote/-passcard/yuanxiao/prefab';

/** The pass of the dumpling event. Dough that the player earns with energy gives points. */
export default passScreen('yuanxiao_pass_view', {
  title: '汤圆手册',
  host: 'remote/tasknpcspine-j/NPC4',
  colours: [0xffd9c2, 0xf58e78],
  points: frame('res_39'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥18'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
