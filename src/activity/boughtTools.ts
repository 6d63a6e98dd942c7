import { createReward } from '#common/rewards/bundles';
import { type EventGoods, energyWorthOf, eventGoodsOf } from '#common/rewards/eventGoods';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { resourceSpent } from '#data/saveMoments';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EnRewardType, type RewardItem } from '#schema/pb';
import { ActivityManager } from './ActivityManager';

/*
 * Bought tools of live events. Earned tools are spent first. When an event run ends, the bought tools that are left are
 * refunded as energy.
 */

const notes = () => PlayerManager.instance?.userResData.notes;
const getAmount = (resource: ResourceType) => PlayerManager.instance?.userResData.getResourceByType(resource) ?? 0;

/** Number of tools of this type that the player has bought and not spent. */
export const remainingBought = (resource: ResourceType): number =>
  Math.min(getAmount(resource), notes()?.boughtTools[resource] ?? 0);

/** Removes all tools of this type. Refunds the bought ones as energy and returns these rewards. */
export function refundTools(resource: ResourceType): readonly RewardItem[] {
  const [all, bought] = [getAmount(resource), remainingBought(resource)];
  removeTools(resource, all);
  recordExpired(resource, all - bought);
  return grantEnergy(resource, bought);
}

/**
 * Records expired tools that do not count as bought. A purchase that is delivered later can show that some of them were
 * bought.
 */
export function recordExpired(resource: ResourceType, count: number): void {
  const expired = notes()?.expiredTools;
  if (expired && count) expired[resource] = (expired[resource] ?? 0) + count;
}

/** Called when the server lists no paid purchases. Then none of the expired tools was bought. */
export function clearExpired(): void {
  const noted = notes();
  if (noted) noted.expiredTools = {};
}

/**
 * Records the event tools of a purchase, which are already in the save. Replaces tools with energy if they can no
 * longer be used. Returns what the player really gets.
 * `orderTime` is 0 if it is unknown.
 */
export const recordBought = (rewards: readonly RewardItem[], orderTime = 0): readonly RewardItem[] =>
  rewards.flatMap((reward) => refundUnusable(reward, orderTime));

function refundUnusable(reward: RewardItem, orderTime: number): readonly RewardItem[] {
  const [tool, noted] = [eventGoodsOf(reward.type), notes()];
  // Raffle tickets are used automatically, so they need no refund.
  if (!tool || !noted || tool.resource === ResourceType.LoverRewardTicket) return [reward];
  const { resource } = tool;
  const boughtBefore = remainingBought(resource);
  const unrecordedCount = getAmount(resource) - boughtBefore;
  const isUsable = isOpen(tool);
  // The server can have added the tools long before this call. Some may have been spent or have expired since then, and
  // the player may have earned new ones.
  const maxExpired = isUsable && isOrderedInRun(tool, orderTime) ? 0 : (noted.expiredTools[resource] ?? 0);
  const expiredCount = Math.min(Math.max(0, reward.amount - (isUsable ? 0 : unrecordedCount)), maxExpired);
  const keptCount = Math.min(reward.amount - expiredCount, unrecordedCount);
  const unusableCount = isUsable ? 0 : keptCount;
  removeTools(resource, unusableCount);
  noted.boughtTools[resource] = boughtBefore + keptCount - unusableCount;
  recordExpired(resource, -expiredCount);
  const refundedCount = unusableCount + expiredCount;
  return [{ ...reward, amount: reward.amount - refundedCount }, ...grantEnergy(resource, refundedCount)].filter(
    ({ amount }) => amount > 0,
  );
}

function grantEnergy(resource: ResourceType, count: number): readonly RewardItem[] {
  if (!count) return [];
  const energy = [createReward(EnRewardType.REWARD_TYPE_POWER, '', energyWorthOf(resource, count))];
  FunctionsUtils.takePbRewards(energy, GetType.MoneyBuy);
  return energy;
}

function isOpen({ event, untilShow }: EventGoods): boolean {
  const events = Entry.findManager(ActivityManager);
  // Without the server's list, it is unknown which event runs are over.
  if (!events || !ActivityManager.data) return true;
  return events.getActivityByType(event)?.isOpenUntil(untilShow ? 'endOfShow' : 'endOfPlay') ?? false;
}

/**
 * True if the tools were ordered after the start of the current event run. During this run, none of them can have
 * expired.
 */
function isOrderedInRun({ event }: EventGoods, orderTime: number): boolean {
  const run = Entry.findManager(ActivityManager)?.getActivityByType(event);
  return run !== undefined && orderTime >= run.startOpenTime;
}

const removeTools = (resource: ResourceType, count: number) =>
  PlayerManager.instance?.userResData.minusResource(resource, count, UseType.ClearActivityData);

resourceSpent.attach('boughtTools', (resource) => {
  const left = notes()?.boughtTools;
  if (left?.[resource]) left[resource] = remainingBought(resource);
});
