import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';
import { signArt, whipArt } from '../../../../../kit/zodiac';

export default rulePage('zodiac_rule_view', {
  title: '生肖祈愿',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '攒爆竹' },
  time: 'clock',
  steps: [
    { shows: [whipArt.frame('fu_1'), 'next', signArt.frame('z2110004')], words: '响一串，来一位生肖' },
    { shows: [signArt.frame('z2110003'), 'next', frame('gift')], words: '选上它，就能换礼物' },
    { shows: [signArt.frame('z2110001'), signArt.frame('z2110009')], words: '老搭档一起，礼更好' },
    { shows: [signArt.frame('z2110005'), '×12'], words: '十二生肖齐，龙就来' },
  ],
});
