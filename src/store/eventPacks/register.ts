import { ActivityType } from '#activity/ActivityType';
import { ClientButtonType } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Question } from '#framework/hooks/Question';
import { EnActivityType } from '#schema/pb';
import type { EventPackController } from './EventPackController';
import type { EventPackViewController } from './EventPackViewController';
import { registerEventPacks } from './registerEventPacks';

/** True while the scratch card page is busy, for example with a new card. */
export const isShowingWins = new Question<[], boolean>(false);

/* The packs of the scratch card event. Other packs also use `ActivityGiftpackController` for reports. */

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
    mayOffer: () => !isShowingWins.ask(),
  },
  report: { opened: 'pack_open', name: 'scratch', resource: ResourceType.ScratchCoin },
});

declare module '#framework/classes/Controllers' {
  interface Controllers {
    ActivityGiftpackController: EventPackController;
    ActivityGiftpackViewController: EventPackViewController;
  }
}
