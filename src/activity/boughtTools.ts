import { createReward } from '#common/rewards/bundles';
import { type EventGoods, energyWorthOf, eventGoodsOf } from '#common/rewards/eventGoods';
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

class BoughtTools extends savedRecord(BoughtToolsDataSchema, { left: {}, gone: {} }) {}
activityRecord('boughtTools', () => new BoughtTools());

const record = () => PlayerManager.instance?.userData.activityData.boughtTools;
const held = (resource: ResourceType) => PlayerManager.instance?.userResData.getResourceByType(resource) ?? 0;

/** So many of those in a purse were paid for. */
export const remainingBought = (resource: ResourceType): number =>
  Math.min(held(resource), record()?.left[resource] ?? 0);

/** A run goes, and its purse with it: gives the energy for what was paid for. */
export function refundPurse(resource: ResourceType): readonly RewardItem[] {
  const [all, bought] = [held(resource), remainingBought(resource)];
  take(resource, all);
  recordExpired(resource, all - bought);
  return payEnergy(resource, bought);
}

/** So many have gone with their run as if play had earned them. An order that comes late may tell otherwise. */
export function recordExpired(resource: ResourceType, count: number): void {
  const gone = record()?.gone;
  if (gone && count) gone[resource] = (gone[resource] ?? 0) + count;
}

/** The server lists no order: whatever has gone was earned. */
export function clearExpired(): void {
  const tools = record();
  if (tools) tools.gone = {};
}

/** An order has arrived, and its goods lie in the save: gives them as they are of use now. Older servers tell no time. */
export const recordBought = (rewards: readonly RewardItem[], orderTime = 0): readonly RewardItem[] =>
  rewards.flatMap((reward) => note(reward, orderTime));

function note(reward: RewardItem, orderTime: number): readonly RewardItem[] {
  const [tool, tools] = [eventGoodsOf(reward.type), record()];
  // Tickets are drawn whoever looks, so that none is left.
  if (!tool || !tools || tool.resource === ResourceType.LoverRewardTicket) return [reward];
  const { resource } = tool;
  const known = remainingBought(resource);
  const unknown = held(resource) - known;
  const isOfUse = isOpen(tool);
  // The server may have filled the purse long before: some were spent since, or went with a run that has ended. Then the
  // next one has free tools of its own in it.
  const mayBeGone = isOfUse && isOfRun(tool, orderTime) ? 0 : (tools.gone[resource] ?? 0);
  const gone = Math.min(Math.max(0, reward.amount - (isOfUse ? 0 : unknown)), mayBeGone);
  const there = Math.min(reward.amount - gone, unknown);
  const useless = isOfUse ? 0 : there;
  take(resource, useless);
  tools.left[resource] = known + there - useless;
  recordExpired(resource, -gone);
  const late = useless + gone;
  return [{ ...reward, amount: reward.amount - late }, ...payEnergy(resource, late)].filter(({ amount }) => amount > 0);
}

function payEnergy(resource: ResourceType, count: number): readonly RewardItem[] {
  if (!count) return [];
  const energy = [createReward(EnRewardType.REWARD_TYPE_POWER, '', energyWorthOf(resource, count))];
  FunctionsUtils.takePbRewards(energy, GetType.MoneyBuy);
  return energy;
}

function isOpen({ event, untilShow }: EventGoods): boolean {
  const events = Entry.findManager(ActivityManager);
  // Without a list nobody knows what is over.
  if (!events || !ActivityManager.data) return true;
  return events.getActivityByType(event)?.isOpenUntil(untilShow ? 'endOfShow' : 'endOfPlay') ?? false;
}

/** Made since the listed run began: none of it went with an earlier one. */
function isOfRun({ event }: EventGoods, orderTime: number): boolean {
  const run = Entry.findManager(ActivityManager)?.getActivityByType(event);
  return run !== undefined && orderTime >= run.startOpenTime;
}

const take = (resource: ResourceType, count: number) =>
  PlayerManager.instance?.userResData.minusResource(resource, count, UseType.ClearActivityData);

resourceSpent.attach('boughtTools', (resource) => {
  const left = record()?.left;
  if (left?.[resource]) left[resource] = remainingBought(resource);
});

declare module '#data/parts/UserActivityDataModel' {
  interface ActivityRecords {
    boughtTools: BoughtTools;
  }
}
