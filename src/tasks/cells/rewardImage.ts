import { BoardController } from '#board/registry/BoardController';
import { Entry } from '#framework/Entry';
import { TaskRewardType as Type } from '../TaskInterface';

const IMAGES: Readonly<Partial<Record<Type, string>>> = {
  [Type.RosePassItem]: 'icon_stone_1',
  [Type.ChefPassValue]: 'icon_hat',
  [Type.WorkshopPassValue]: 'icon_18',
  [Type.ChristmasValue]: 'icon_snowflake',
  [Type.GoldenPigValue]: 'res_31',
  [Type.LoverValue]: 'icon_aixin',
  [Type.RewardDiamond]: 'res_2',
};

/** The picture of a reward in the atlas of the orders; empty for things that have their own. */
export function rewardImageName(type: Type): string {
  if (type === Type.RewardStar) return `res_${BoardController.currentStarResourceType}`;
  if (type !== Type.CupPassValue) return IMAGES[type] ?? '';
  const cups = Entry.getController('CupController');
  return `cup_pass_${cups?.userCupData?.curCupId ?? ''}`;
}
