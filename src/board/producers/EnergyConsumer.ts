/*
 * Charges the energy of one production. `satisfy` and `consume` both take the price from
 * `getEnergyCost`, so they agree as long as both get the same `excludeDoubleBet`. `consume`
 * doesn't check the balance itself, so `satisfy` has to be asked first.
 */
import { PlayerManager } from '#data/PlayerManager';
import { BoardType } from '#framework/constants/BoardType';
import { doubleEnergySpent, energySpent } from '../boardMoments';
import type { BaseItem } from '../items/BaseItem';
import { BornActionResult } from '../items/ItemDefine';
import { BoardController } from '../registry/BoardController';
import { BoardFuncHelper } from '../registry/BoardFuncHelper';
import type { ItemConsumer, ProduceContext } from './Operator';

export class EnergyConsumer implements ItemConsumer {
  constructor(private readonly item: BaseItem) {}

  getEnergyCost(excludeDoubleBet = false): number {
    const { itemConfig } = this.item;
    if (!itemConfig) return 0;
    // With an `energyUse` of 3 and a factor of 2 from `getEnergyCostFor`, this is 6, or 3 if the
    // double bet is excluded.
    return itemConfig.energyUse * (excludeDoubleBet ? 1 : BoardFuncHelper.getEnergyCostFor(itemConfig.id));
  }

  satisfy({ excludeDoubleBet }: ProduceContext): boolean {
    // Without a player the energy counts as 0, so only items that cost nothing pass.
    const energy = PlayerManager.instance?.userData.resData.getResourceByType(BoardFuncHelper.powerType) ?? 0;
    return this.item.isValid && energy >= this.getEnergyCost(excludeDoubleBet);
  }

  consume({ excludeDoubleBet }: ProduceContext): void {
    const cost = this.getEnergyCost(excludeDoubleBet);
    PlayerManager.instance?.userData.resData.minusResource(BoardFuncHelper.powerType, cost);
    energySpent.emit(cost);
    const id = this.item.itemId ?? '';
    if (cost > 0 && BoardFuncHelper.isDoubleBetEnable() && BoardFuncHelper.doubleBetValidFor(id)) {
      doubleEnergySpent.emit(BoardController.curBoardType ?? BoardType.MAIN);
    }
  }

  reason(): BornActionResult {
    return BornActionResult.EnergyNotEnough;
  }
}
