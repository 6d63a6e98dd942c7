import { artOf } from '../../../../kit/art';
import { fish } from '../../../../kit/hungryCat';
import { frame } from '../../../../kit/picture';
import { rulePage } from '../../../../kit/rules';

const van = artOf('remote/-pet/textures/pet').frame('van');

export default rulePage('pet_rule_view', {
  title: '小鱼干大作战',
  mask: 'all_mask',
  go: { name: 'go_btn', label: '去合成' },
  time: 'clock',
  steps: [
    { shows: [frame('bolt'), 'next', fish], words: '花体力，会冒出小鱼干' },
    { shows: [fish, '+', fish, 'next', '×3'], words: '合起来，猫咪吃得更饱' },
    { shows: [fish, 'next', frame('head/cat')], words: '点两下，喂给猫咪' },
    { shows: [frame('bell'), 'next', fish], words: '猫咪的订单，限时哦' },
    { shows: [van, 'next', fish, fish], words: '小鱼车来了，快点它' },
    { shows: [frame('head/cat'), 'next', frame('gift')], words: '猫咪吃饱，就送礼物' },
  ],
});
