import { BingocoinModel } from '#config/generated/models';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { WeightRandom } from '../rules/WeightRandom';
import { ResourceItem } from './ResourceItem';

/**
 * An item that gives a resource of a live event. For bingo coins, `resRewardCount` is a new random number each time.
 */
@registerClass('ActivityResourceItem')
export class ActivityResourceItem extends ResourceItem {
  override get resRewardCount(): number {
    if (this.resType !== ResourceType.BingoCoin) return super.resRewardCount;
    const rows = BingocoinModel.modelsArray.filter((row) => row.ticket === this.itemId);
    if (rows.length === 0) return 1;
    const draw = new WeightRandom();
    for (const { product, weight } of rows) draw.addItem(product, weight);
    return Number(draw.next()?.id ?? 1);
  }
}
