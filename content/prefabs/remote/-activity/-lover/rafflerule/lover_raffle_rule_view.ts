import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const art = artOf('remote/-activity/-lover/common/texture');

export default rulePage('lover_raffle_rule_view', {
  title: '怎么抽奖',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  steps: [
    { shows: [frame('book'), 'next', art.frame('ticket')], words: '爱心手册里有奖券' },
    { shows: [art.frame('pavilion'), 'next', art.frame('ticket')], words: '布置小亭也有奖券' },
    { shows: [art.frame('ticket'), art.frame('ticket'), art.frame('ticket')], words: '奖券越多，越容易抽中' },
    { shows: [art.frame('ticket'), 'next', frame('res_1')], words: '抽中了，每张都有体力' },
  ],
});
