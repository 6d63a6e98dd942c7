import { artOf } from '../../../../../kit/art';
import { twoTrackScreen } from '../../../../../kit/twoTracks';

const art = artOf('remote/-activity/-goldenpig/activity/textures/golden_pig_activity');

export default twoTrackScreen('golden_pig_pass_card_view', {
  folder: 'remote/-activity/-goldenpig/passcard/prefab',
  title: '金猪手册',
  tint: 0xf7a391,
  host: 'remote/tasknpcspine-j/NPC4',
  thing: art.frame('bean'),
  hint: '订单送金豆，攒够就升级',
  track: '金猪手册',
  price: '￥12',
  over: '金猪回家啦',
});
