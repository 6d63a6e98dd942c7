import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';
import { signArt, whipArt } from '../../../../../kit/zodiac';

export default rulePage('banger_whip_rule_view', {
  title: '点爆竹，请生肖',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  time: 'clock',
  steps: [
    { shows: [frame('res_1'), 'next', whipArt.frame('banger')], words: '花掉体力，攒出爆竹' },
    { shows: [whipArt.frame('banger'), '×16'], words: '十六枚，挂满一串' },
    { shows: [frame('medal-gold'), '×2', 'next', whipArt.frame('banger')], words: '连点两下，一口气挂完' },
    { shows: [whipArt.frame('fu_1'), 'next', signArt.frame('z2110001')], words: '鞭炮一响，生肖就到' },
    { shows: [signArt.frame('z2110001'), 'next', frame('gift')], words: '用生肖祈愿换礼物' },
    { shows: [signArt.frame('z2110001'), signArt.frame('z2110009')], words: '老搭档一起，礼更好' },
    { shows: [signArt.frame('z2110005'), '×12'], words: '十二生肖齐，龙就来' },
  ],
});
