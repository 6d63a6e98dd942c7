import { readTables } from '#content/loadTables';
import { appraise, eventGoods } from '#content/worth';
import { GetType } from '#data/GetType';
import type { UserDataModel } from '#data/UserDataModel';

/** What comes with events or without; a thing is counted when it is given, and not when it is used. */
const OTHER_SOURCES = [
  GetType.RookieSend,
  GetType.Task,
  GetType.Board,
  GetType.UseProp,
  GetType.LevelUp,
  GetType.BuildRoom,
  GetType.PassRoom,
  GetType.Atlas,
  GetType.DiamondBuy,
  GetType.SandClockGuide,
];

/**
 * Adds up, in energy, what events give: a sum for each source. Their own goods, such as coins to scratch with, are worth
 * what they bring, so they do not count themselves. When several events are measured at once, the player gets only a
 * `share` of their gifts, as much as one of them gives: else each would pay for playing the others.
 */
export function sumEventRewards(
  { resData, unclaimedData }: UserDataModel,
  share: number,
): Readonly<Record<string, number>> {
  const worth = appraise(readTables());
  const rewards: Record<string, number> = {};
  /** True when the player is to have it. */
  const addReward = (source: GetType, value: number): boolean => {
    if (!value || OTHER_SOURCES.includes(source)) return true;
    const name = GetType[source] ?? `source ${source}`;
    rewards[name] = Math.round((rewards[name] ?? 0) + value);
    return Math.random() < share;
  };
  const addResource = resData.addResource.bind(resData);
  resData.addResource = (type, amount, options = {}) => {
    const source = (typeof options === 'number' ? options : options.getType) ?? GetType.None;
    const value = type in eventGoods ? 0 : worth.resource(type, Math.abs(amount));
    if (addReward(source, value)) addResource(type, amount, options);
  };
  const addItem = unclaimedData.addItem.bind(unclaimedData);
  unclaimedData.addItem = (id, source, count = 1) => {
    if (addReward(source, worth.item(id) * count)) addItem(id, source, count);
  };
  return rewards;
}
