import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';
import { starArt as art } from '../../../../../kit/stars';

export default rulePage('fans_war_rule_view', {
  title: '怎么玩',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [art.frame('mic'), 'next', art.frame('star')], words: '选好明星，登上舞台' },
    { shows: [frame('res_1'), 'next', art.frame('fan')], words: '每合成一次，就有粉丝' },
    { shows: [art.frame('fan'), 'VS', art.frame('rivals_fan')], words: '对手也在抢粉丝' },
    { shows: [art.frame('crown'), 'next', art.frame('fan')], words: '赢下一场，再送粉丝' },
    { shows: [art.frame('fan'), 'next', art.frame('trophy')], words: '粉丝够多，头衔升级' },
    { shows: [art.frame('trophy'), 'next', frame('gift')], words: '每个头衔都有礼物' },
  ],
});
