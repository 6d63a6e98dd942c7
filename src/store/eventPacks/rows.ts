/*
 * Registers the pack window of the scratch card event when the module is loaded, and adds its two
 * controllers to the typed list of controllers. With 'withPage', the event's page has to start the
 * timer for the automatic opening.
 */
import { ActivityType } from '#activity/ActivityType';
import { Entry } from '#framework/Entry';
import { ClientButtonType } from '#framework/GameEnum';
import { ResourceType } from '#framework/ResourceDefine';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from './EventPackController';
import type { EventPackViewController } from './EventPackViewController';
import { registerEventPacks } from './registerEventPacks';

/* The packs of the scratch cards. The store's own packs are reported by them, too. */

registerEventPacks('ActivityGiftpack', {
  event: EnActivityType.ACTIVITY_TYPE_SCRATCH,
  rows: ActivityType.Scratch,
  folder: 'remote/-activity/-scratch/activity_gift_pack',
  entrance: ClientButtonType.ACTIVITY_GIFTPACK,
  offer: {
    when: 'withPage',
    after: 'gamePacksAfter',
    left: 'ActivityGiftPackShowTime',
    type: 4,
    // If there is no scratch controller, the result is true and the offer is allowed.
    mayOffer: () => !Entry.getController('ScratchViewController')?.inAllRewardAnim(),
  },
  report: { opened: 'pack_open', name: 'scratch', resource: ResourceType.ScratchCoin },
});

/**
 * Must use the same names as the registration above, because the compiler does not connect the
 * two.
 */
declare module '#framework/Controllers' {
  interface Controllers {
    ActivityGiftpackController: EventPackController;
    ActivityGiftpackViewController: EventPackViewController;
  }
}
