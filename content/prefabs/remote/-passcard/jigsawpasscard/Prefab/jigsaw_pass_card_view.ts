import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../kit/art';
import { passScreen } from '../../../../kit/passScreen';

const folder = 'remote/-passcard/jigsawpasscard/Prefab';

/** The pass of the jigsaw event. Each opened box gives one point. */
export default passScreen('jigsaw_pass_card_view', {
  title: '拼图手册',
  host: 'remote/tasknpcspine-j/NPC8',
  colours: [0xd4efff, 0x8cc6f4],
  points: artOf('remote/-jigsaw/jigsawnum/jigsaw_num').frame('jigsaw_0'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
