import { asset } from '#engine/prefab/builder';
import { passScreen } from '../../../../../kit/passScreen';
import { frame } from '../../../../../kit/picture';

const folder = 'remote/-passcard/-bingopasscard/passcard/prefab';

/** The pass of the bingo event. For each coin that a ticket gives, the player also gets a point. */
export default passScreen('bingo_pass_card_view', {
  title: '宾果手册',
  host: 'remote/tasknpcspine-j/NPC10',
  colours: [0xe9dbff, 0xb592f0],
  points: frame('res_41'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥18'],
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
