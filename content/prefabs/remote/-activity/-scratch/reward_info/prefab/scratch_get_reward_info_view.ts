import { artOf } from '../../../../../kit/art';
import { prizeBook } from '../../../../../kit/prizeBook';

const art = artOf('remote/-activity/-scratch/main/textures/card');

export default prizeBook('scratch_get_reward_info_view', {
  title: '刮奖记录',
  behind: [art.picture('pig', 'pig', { at: [-196, 520], scale: 0.8 })],
  prizes: [
    { things: [['res_1', '']], name: 'chain_tili', time: '7.4  09:05' },
    {
      things: [
        ['res_2', '×2'],
        ['res_3', '×4'],
      ],
      time: '7.4  09:04',
      special: true,
    },
    { things: [['res_3', '×3']], time: '7.4  09:02' },
  ],
});
