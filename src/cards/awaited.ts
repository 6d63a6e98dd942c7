import type { BaseViewController } from '#framework/views/BaseViewController';
import type { CardGroupData } from './records/CardGroupData';

/* Screens of the collection that are still to be written. */

declare module '#framework/Controllers' {
  interface AwaitedControllers {
    CardCollectRewardViewController: BaseViewController & {
      /** The feast of a complete group, and its reward. */
      showViewWithData(group: CardGroupData): void;
    };
  }
}
