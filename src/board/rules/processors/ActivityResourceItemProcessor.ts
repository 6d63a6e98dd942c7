/*
 * Answers a tap on a resource item with a result that removes the item and names the resource, its
 * count and the item's id. The resource isn't granted here; the result only carries what is needed
 * for that.
 */
import { registerClass } from '#framework/classes/registry';
import { canEventTakeResource } from '../../boardMoments';
import type { BaseItem } from '../../items/BaseItem';
import { BornActionResult } from '../../items/ItemDefine';
import { ResourceItem } from '../../items/ResourceItem';
import { BornResult } from '../BornResult';
import { BaseProcessor } from './BaseProcessor';

/** Like `ResourceItemProcessor`, for resources of live events. The event also gets the id of the used item. */
@registerClass('ActivityResourceItemProcessor')
export class ActivityResourceItemProcessor extends BaseProcessor {
  born(item: BaseItem): BornResult {
    // The event is asked last, so it only sees a resource item with a known type.
    if (!(item instanceof ResourceItem) || item.resType === undefined || !canEventTakeResource.ask(item)) {
      return BornResult.failure(BornActionResult.BingoActivityOffline).setDescription('Activity offline.');
    }
    return BornResult.success
      .setDisappear(true)
      .setResourceInfo({ type: item.resType, count: item.resRewardCount, fromItemId: item.itemId ?? '' })
      .setAudio('');
  }
}
