import { rewardOf } from '#common/rewards/bundles';
import { asEnergy, type EventGoods, energyFor, eventGoodsOf } from '#common/rewards/eventGoods';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { activityRecord } from '#data/parts/UserActivityDataModel';
import { savedRecord } from '#data/savedRecord';
import { resourceSpent } from '#data/saveMoments';
import { Entry } from '#framework/Entry';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import { BoughtToolsDataSchema, EnRewardType, type RewardItem } from '#schema/pb';
import { ActivityManager } from './ActivityManager';

/*
 * Tools of live events that were paid for. What play has earned goes with its run; these come back as energy, like an order
 * that was late. Play spends what it has earned first.
 */

class BoughtTools extends savedRecord(BoughtToolsDataSchema, { left: {} }) {}
activityRecord('boughtTools', () => new BoughtTools());

const record = () => PlayerManager.instance?.userData.activityData.boughtTools;
const held = (resource: ResourceType) => PlayerManager.instance?.userResData.getResourceByType(resource) ?? 0;

/** So many of those in a purse were paid for. */
export const boughtLeft = (resource: ResourceType): number => Math.min(held(resource), record()?.left[resource] ?? 0);

/** A purse is about to be emptied: takes what was paid for out of it, and gives the energy for that. */
export function payBack(resource: ResourceType): readonly RewardItem[] {
  const [count, left] = [boughtLeft(resource), record()?.left];
  if (!count || !left) return [];
  left[resource] = 0;
  take(resource, count);
  const energy = [rewardOf(EnRewardType.REWARD_TYPE_POWER, '', energyFor(resource, count))];
  FunctionsUtils.takePbRewards(energy, GetType.MoneyBuy);
  return energy;
}

/** An order has arrived, and its goods lie in the save: gives them as they are of use now. */
export const noteBought = (rewards: readonly RewardItem[]): readonly RewardItem[] => rewards.flatMap(note);

function note(reward: RewardItem): readonly RewardItem[] {
  const [tool, left] = [eventGoodsOf(reward.type), record()?.left];
  // Tickets are drawn whoever looks, so that none is left.
  if (!tool || !left || tool.resource === ResourceType.LoverRewardTicket) return [reward];
  const { resource } = tool;
  const known = boughtLeft(resource);
  // A run that has ended since the server filled the purse has emptied it.
  const there = Math.min(reward.amount, held(resource) - known);
  const ofUse = isOpen(tool) ? there : 0;
  take(resource, there - ofUse);
  left[resource] = known + ofUse;
  const late = asEnergy({ ...reward, amount: reward.amount - ofUse });
  FunctionsUtils.takePbRewards([late], GetType.MoneyBuy);
  return [{ ...reward, amount: ofUse }, late].filter(({ amount }) => amount > 0);
}

function isOpen({ event, untilShow }: EventGoods): boolean {
  const events = Entry.findManager(ActivityManager);
  // Without a list nobody knows what is over.
  if (!events || !ActivityManager.data) return true;
  return events.getActivityByType(event)?.isOpenUntil(untilShow ? 'endOfShow' : 'endOfPlay') ?? false;
}

const take = (resource: ResourceType, count: number) =>
  PlayerManager.instance?.userResData.minusResource(resource, count, UseType.ClearActivityData);

resourceSpent.attach('boughtTools', (resource) => {
  const left = record()?.left;
  if (left?.[resource]) left[resource] = boughtLeft(resource);
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    boughtTools: BoughtTools;
  }
}
