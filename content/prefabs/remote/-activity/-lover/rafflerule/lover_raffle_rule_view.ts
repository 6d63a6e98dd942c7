import { TICKETS_PER_WINNER } from '#server/raffle/ticketsPerWinner';
import { artOf } from '../../../../kit/art';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const art = artOf('remote/-activity/-lover/common/texture');

const chance = `${Math.round(100 / TICKETS_PER_WINNER)}%`;

export default rulePage('lover_raffle_rule_view', {
  title: '怎么抽奖',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '知道啦' },
  steps: [
    { shows: [frame('book'), 'next', art.frame('ticket')], words: '爱心手册里有奖券' },
    { shows: [art.frame('pavilion'), 'next', art.frame('ticket')], words: '布置小亭也有奖券' },
    { shows: [art.frame('ticket'), art.frame('ticket'), art.frame('ticket')], words: `每张奖券，${chance} 会中` },
    { shows: [art.frame('ticket'), 'next', frame('res_1')], words: '抽中了，每张都有体力' },
  ],
});
