import { artOf } from '../../../../../kit/art';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-halloween/activity/textures/halloween_activity');

export default rulePage('halloween_rule_view', {
  title: '彩罐派对',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  time: 'clock',
  steps: [
    { shows: [art.frame('merging'), 'next', art.frame('stick')], words: '合成好东西捡彩棒' },
    { shows: [art.frame('portrait_1'), art.frame('portrait_2'), art.frame('portrait_3')], words: '四个人敲同一个罐子' },
    { shows: [art.frame('stick'), 'next', art.frame('icon_01')], words: '一根彩棒敲一下' },
    { shows: [art.frame('icon_01'), 'next', art.frame('sweets')], words: '罐子碎了人人有份' },
    { shows: [art.frame('box_1'), art.frame('box_2'), art.frame('box_3')], words: '敲得多宝箱更好' },
    { shows: [art.frame('stick'), art.frame('crown')], words: '最后一棒另有奖' },
    { shows: [art.frame('icon_01'), 'next', art.frame('icon_02')], words: '敲完一个还有下一个' },
    { shows: [art.frame('portrait_1'), 'next', art.frame('sweets')], words: '到场就有糖可以拿' },
    { shows: [art.frame('clock'), 'next', art.frame('stick')], words: '彩棒散场前要用完' },
  ],
});
