import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { AudioPath } from '#framework/generated/AudioPath';
import { canEventTakeResource } from '../../boardMoments';
import type { BaseItem } from '../../items/BaseItem';
import { BornActionResult } from '../../items/ItemDefine';
import { ResourceItem } from '../../items/ResourceItem';
import { CookConfig } from '../../machines/CookConfig';
import { BornResult } from '../BornResult';
import { BaseProcessor } from './BaseProcessor';

/** Resources that an event must accept before they can be used. */
const EVENT_RESOURCES: ReadonlySet<number> = new Set([
  ResourceType.Jigsaw,
  ResourceType.Rose,
  ResourceType.PetPassValue,
  ResourceType.ScratchPassValue,
  ResourceType.BingoCoin,
]);

/** A tap uses up the item and grants its resource. */
@registerClass('ResourceItemProcessor')
export class ResourceItemProcessor extends BaseProcessor {
  born(item: BaseItem): BornResult {
    if (!(item instanceof ResourceItem) || item.resType === undefined || !(item.resType in ResourceType)) {
      return BornResult.failure(BornActionResult.ActivityOffline).setDescription('Activity offline.');
    }
    const isAccepted = EVENT_RESOURCES.has(item.resType) ? canEventTakeResource.ask(item) : true;
    if (!isAccepted) {
      // `Failure` shows no message, because the event itself must tell the player why it refuses the resource.
      const reason = isAccepted === undefined ? BornActionResult.ActivityOffline : BornActionResult.Failure;
      return BornResult.failure(reason).setDescription(`Not support res type: ${item.resType}`);
    }
    return BornResult.success
      .setDisappear(true)
      .setResourceInfo({ type: item.resType, count: item.resRewardCount })
      .setAudio(CookConfig.isTrashItem(item.itemId) ? AudioPath.EAT : '');
  }
}
