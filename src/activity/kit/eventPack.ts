import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';

const packs = () => Entry.getController('ThreeGiftPackViewController');

/** The door from an event's own page to the gift pack that is sold beside the event. */
export const eventPack = {
  isOnSale: (event: EnActivityType): boolean => packs()?.isShowActivityBtn(String(event)) ?? false,
  /** Does nothing while there is none. */
  open(event: EnActivityType): void {
    if (eventPack.isOnSale(event)) packs()?.showViewWithParam(String(event));
  },
};
