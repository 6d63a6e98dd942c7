import { asset } from '#engine/prefab/builder';
import { passScreen } from '../../../../kit/passScreen';
import { frame } from '../../../../kit/picture';

const folder = 'remote/-passcard/-goddessday/prefab';

/** The pass of the shell event. Each shell that the player earns with energy is a point. */
export default passScreen('goddess_day_pass_view', {
  title: '贝壳手册',
  host: 'remote/tasknpcspine-j/NPC10',
  colours: [0xa9eef0, 0x3c9fd8],
  points: frame('res_40'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥18'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
