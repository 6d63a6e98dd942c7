import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const daily = artOf('remote/-activity/-mainLineBp/passcard/textures/daily');
const point = daily.frame('point');

export default rulePage('main_line_bp_pass_card_rule_view', {
  title: '小屋日常',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去做任务' },
  time: 'clock',
  steps: [
    { shows: [frame('calendar')], words: '每天早上五点换任务' },
    { shows: [daily.frame('icon03'), 'next', point], words: '做完任务，得团子' },
    { shows: [point, point, 'next', frame('gift')], words: '团子够了，打开礼物' },
    { shows: ['9', 'next', daily.frame('lock')], words: '做完九个，还有压轴' },
    { shows: [frame('home'), 'next', '×2'], words: '好久没来，团子翻倍' },
  ],
});
