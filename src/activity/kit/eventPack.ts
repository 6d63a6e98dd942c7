import { Entry } from '#framework/Entry';
import type { EnActivityType } from '#schema/pb';

const packs = () => Entry.getController('ThreeGiftPackViewController');

/** Checks if the gift pack of an event is on sale, and opens its window. */
export const eventPack = {
  isOnSale: (event: EnActivityType): boolean => packs()?.isShowActivityBtn(String(event)) ?? false,
  /** Opens the window of an event's gift pack, if the pack is on sale. */
  open(event: EnActivityType): void {
    if (eventPack.isOnSale(event)) packs()?.showViewWithParam(String(event));
  },
};
