// The rewards for a returning player, on the third day.
import { dayReward, returning } from '../kit/returning';

const [energy, coins, gems] = [
  (amount: string) => dayReward('res_1', amount),
  (amount: string) => dayReward('res_3', amount),
  (amount: string) => dayReward('res_2', amount),
];
export default returning('returning', 2, [
  [energy('×100'), coins('×60')],
  [gems('×15'), coins('×60')],
  [dayReward('gift', '×2'), energy('×40')],
  [gems('×20'), coins('×80')],
  [dayReward('toolbox', ''), energy('×60')],
  [gems('×25'), dayReward('gift', '')],
  [gems('×50'), energy('×100'), dayReward('toolbox', '')],
]);
