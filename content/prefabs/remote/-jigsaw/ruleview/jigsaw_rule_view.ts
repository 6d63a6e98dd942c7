import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../kit/art';
import { frame } from '../../../kit/picture';
import { rulePage } from '../../../kit/rules';

const art = artOf('remote/-jigsaw/jigsawnum/jigsaw_num');
const box = asset('spriteFrame', atlasFrame('remote/-merge/other/icon_merge_items', 'event/item_event_jigsawbox'));

export default rulePage('jigsaw_rule_view', {
  title: '拼图时光',
  mask: 'all_mask',
  time: 'clock',
  go: { name: 'go_btn', label: '去合成' },
  steps: [
    { shows: [frame('res_1'), 'next', box], words: '花体力，掉出拼图盒' },
    { shows: [art.frame('jigsaw_1'), art.frame('jigsaw_2'), art.frame('jigsaw_3')], words: '每盒一块，拼进画里' },
    { shows: [art.frame('jigsaw_0'), 'next', art.frame('jigsaw_9')], words: '万能拼图，哪儿都能放' },
    { shows: [art.frame('jigsaw_5'), 'next', frame('gift')], words: '九块拼满，领走大礼' },
  ],
});
