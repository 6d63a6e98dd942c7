import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { passScreen } from '../../../../../kit/passScreen';

const folder = 'remote/-activity/-chef/passcard/prefab';

export default passScreen('chef_pass_card_view', {
  title: '厨神手册',
  host: 'remote/tasknpcspine-j/NPC7',
  colours: [0xbff0e2, 0x55bda6],
  points: artOf('remote/-activity/-chef/textures/chef').frame('icon_hat'),
  names: ['免费', '银卡', '金卡'],
  prices: ['￥12', '￥25'],
  go: '去后厨',
  assets: { prefabs: ['item', 'bgitem', 'bgitem2'].map((name) => asset('prefab', `${folder}/${name}`)) },
});
