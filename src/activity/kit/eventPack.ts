import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';

const packs = () => Entry.getController('ThreeGiftPackViewController');

/** Opens the gift pack of an event from the event's own page. */
export const eventPack = {
  isOnSale: (event: EnActivityType): boolean => packs()?.isShowActivityBtn(String(event)) ?? false,
  /** Opens the window of an event's gift pack, if the pack is on sale. */
  open(event: EnActivityType): void {
    if (eventPack.isOnSale(event)) packs()?.showViewWithParam(String(event));
  },
};
