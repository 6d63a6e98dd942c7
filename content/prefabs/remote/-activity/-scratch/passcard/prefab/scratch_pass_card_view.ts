import { frame } from '../../../../../kit/picture';
import { twoTrackScreen } from '../../../../../kit/twoTracks';

export default twoTrackScreen('scratch_pass_card_view', {
  folder: 'remote/-activity/-scratch/passcard/prefab',
  title: '刮刮手册',
  tint: 0xc9a8f5,
  host: 'remote/tasknpcspine-j/NPC7',
  thing: frame('res_22'),
  hint: '收集银币，就能升级',
  track: '刮刮金卡',
  price: '￥12',
});
