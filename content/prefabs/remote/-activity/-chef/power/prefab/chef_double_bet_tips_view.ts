import { doubleBetTips } from '../../../../../kit/doubleBet';

export default doubleBetTips('chef_double_bet_tips_view');
