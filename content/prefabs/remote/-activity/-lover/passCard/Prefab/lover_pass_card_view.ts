import { asset } from '#engine/prefab/builder';
import { passScreen } from '../../../../../kit/passScreen';
import { frame } from '../../../../../kit/picture';

const folder = 'remote/-activity/-lover/passCard/Prefab';

/** The pass of the riverside event. Each heart that an order gives is a point. */
export default passScreen('lover_pass_card_view', {
  title: '爱心手册',
  host: 'remote/tasknpcspine-j/NPC10',
  colours: [0xffd3de, 0xf78fae],
  points: frame('heart'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  go: '去接单',
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
