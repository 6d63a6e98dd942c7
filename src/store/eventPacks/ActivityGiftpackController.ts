/*
 * Supplies the settings with which the inherited pack rules serve the scratch event. The class has
 * no logic of its own: the base class reads `packs` to find the event, its table rows and its
 * place in the save.
 */
import { ActivityType } from '#activity/ActivityType';
import { ClientButtonType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { EnActivityType } from '#schema/pb';
import { EventPackController, type EventPacks } from './EventPackController';

/** The packs of the scratch cards. */
@registerClass('ActivityGiftpackController')
export class ActivityGiftpackController extends EventPackController {
  /**
   * There is no `daily` pack, so `shownRows` returns the table rows in reverse order.
   */
  readonly packs: EventPacks = {
    name: 'scratch',
    event: EnActivityType.ACTIVITY_TYPE_SCRATCH,
    rows: ActivityType.Scratch,
    entrance: ClientButtonType.ACTIVITY_GIFTPACK,
    slot: 'giftActivityIdOne',
    delay: ['30189', 120],
    offersLeft: 'ActivityGiftPackShowTime',
    offerType: 4,
    resource: ResourceType.ScratchCoin,
  };
}

declare module '#framework/Controllers' {
  interface Controllers {
    ActivityGiftpackController: ActivityGiftpackController;
  }
}
