import { readTables } from '#content/loadTables';
import { appraise, eventGoods } from '#content/worth';
import { GetType } from '#data/enums/GetType';
import type { UserDataModel } from '#data/UserDataModel';

/**
 * Sources whose rewards don't count as rewards of events. `UseProp` is one of them, because an item is already counted
 * when the player gets it.
 */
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
 * Returns a record that sums up the rewards of events from now on, by their source and converted to energy.
 *
 * The player keeps only `share` of these rewards, chosen at random. Otherwise the rewards of one event would make
 * progress in the others easier.
 */
export function sumEventRewards(
  { resData, unclaimedData }: UserDataModel,
  share: number,
): Readonly<Record<string, number>> {
  const worth = appraise(readTables());
  const rewards: Record<string, number> = {};
  /** Adds a reward to the sum. Returns true if the player keeps it. */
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
