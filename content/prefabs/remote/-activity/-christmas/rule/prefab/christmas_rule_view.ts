import { atlasFrame } from '#engine/assets/formats';
import { asset } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { frame } from '../../../../../kit/picture';
import { rulePage } from '../../../../../kit/rules';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');
const flake = asset('spriteFrame', atlasFrame('gameassets/-views/task-3/textures/task_texture', 'icon_snowflake'));

export default rulePage('christmas_rule_view', {
  title: '骰子旅行',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去接单' },
  time: 'clock',
  steps: [
    { shows: [flake, 'next', art.frame('die_blue')], words: '订单送雪花，冻成骰子' },
    { shows: [art.frame('die_blue'), 'next', art.frame('player_1')], words: '掷出几点就走几步' },
    { shows: [art.frame('award_107'), '+', art.frame('award_110')], words: '停在玻璃球拿礼物' },
    { shows: [art.frame('elk'), 'next', art.frame('cup_0')], words: '停在小鹿旁拿奖杯' },
    { shows: [art.frame('bear'), 'next', art.frame('cup_1')], words: '路过白熊就有金杯' },
    { shows: [art.frame('rank_1'), 'next', frame('gift')], words: '先攒够的，礼物最大' },
  ],
});
