import { RedDotType } from '#common/redDots/RedDotType';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import { energyWindow } from '../../../../../kit/energyWindow';

export default energyWindow('chef_power_view', [], {
  title: '补充火力',
  icon: 'res_28',
  double: '双倍火力',
  spot: RewardAdSpot.ChefVideoGetPower,
  redDot: RedDotType.ChefFreePower,
  amounts: ['×100', '×20'],
});
