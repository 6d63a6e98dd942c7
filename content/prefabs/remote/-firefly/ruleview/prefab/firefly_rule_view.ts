import { forest as art } from '../../../../kit/fireflies';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

export default rulePage('firefly_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', art.frame('firefly')], words: '用体力，引出萤火虫' },
    { shows: [art.frame('firefly'), 'next', art.frame('ours_off')], words: '萤火虫会飞进灯笼' },
    { shows: [art.frame('ours_full'), 'next', frame('gift')], words: '灯笼满了，变成礼物灯' },
    { shows: [art.frame('firefly'), 'next', art.frame('ours_half')], words: '抓到三只，组队比赛' },
    { shows: [art.frame('ours_full'), 'VS', art.frame('theirs_half')], words: '先攒够的队伍赢' },
    { shows: [art.frame('moon'), 'next', art.frame('ours_off')], words: '结束时，灯笼都带走' },
  ],
});
