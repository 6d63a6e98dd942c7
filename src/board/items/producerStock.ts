import { Logger } from '#framework/host/Logger';
import { TickManager } from '#framework/time/TickManager';
import type { BaseItem } from './BaseItem';
import { BoxProduceItem } from './BoxProduceItem';
import { ItemInitialState, ProduceItemState } from './ItemDefine';
import { ProduceItem } from './ProduceItem';

/** One item that a producer can give, with its weight in the random draw. */
export interface ProduceEntry {
  readonly itemId: string;
  readonly rate: number;
  readonly state: ItemInitialState;
  readonly mustPopUp?: boolean;
}

/** Parses "<item>_<weight>_<initial state>", which can end with "_1" for `mustPopUp`. */
export function parseProduceConfigString(text: string): ProduceEntry | undefined {
  const [itemId = '', rate, state, mustPopUp] = text.split('_');
  if (rate === undefined || state === undefined) {
    Logger.error(`born config error: ${text}`);
    return undefined;
  }
  const entry = { itemId, rate: Number.parseInt(rate, 10), state: Number.parseInt(state, 10) };
  return mustPopUp === undefined ? entry : { ...entry, mustPopUp: mustPopUp === '1' };
}

export function handleMergeItemInitialState(item: BaseItem | undefined): void {
  if (item?.itemConfig) handleItemInitialState(item, item.itemConfig.mergeState);
}

/** Covers an item with ice or fills its stock, depending on `initialState`. Can also start a refill. */
export function handleItemInitialState(item: BaseItem | undefined, initialState: ItemInitialState): void {
  if (!item?.itemConfig || item.isFrozen) return;
  if (initialState === ItemInitialState.Sealed) item.transformToSealed();
  if (!(item instanceof ProduceItem) || item.produceState === ProduceItemState.Cool || item.canProduce) return;
  for (let round = getInitialRounds(initialState, item.itemConfig.storeNum); round > 0; round--)
    item.fillOneRoundStore();
  if (!item.isStoreReachMax && item.autoRecover) item.operator.recover();
}

function getInitialRounds(state: ItemInitialState, maxRounds: number): number {
  if (state === ItemInitialState.FullRoundStore) return maxRounds;
  return state === ItemInitialState.OneRoundStore ? 1 : 0;
}

/** Updates the stock of a producer: adds the refills that have ended by now, and continues the current refill. */
export function calculateProduceCount(item: BaseItem | undefined): void {
  if (!(item instanceof ProduceItem) || !item.isValid || item.isFrozen) return;
  if (item.produceState !== ProduceItemState.Cool) return;
  const now = TickManager.timestamp;
  let secondsSinceEnd = now - item.endCoolTimestamp;
  while (secondsSinceEnd >= 0 && !item.isStoreReachMax) {
    item.fillOneRoundStore();
    secondsSinceEnd -= item.currentCdTime;
  }
  Logger.debug(`${item.itemId} store: ${item.produceCount}`);
  item.stopCoolDown();
  if (item.isStoreReachMax) {
    Logger.debug(`${item.itemId} reach max store`);
    return;
  }
  if (item instanceof BoxProduceItem) item.unlock();
  else item.operator.resume();
  item.endCoolTimestamp = now - secondsSinceEnd;
}
