/** Width and height of the slot of one needed item. */
export const SLOT_SIZE = 64;
const GAP = 6;
const MIN_ORDER_WIDTH = 164;
const ORDER_PADDING = 34;

/** Width of the area with the slots of the needed items. */
export const bandWidth = (itemCount: number): number => itemCount * (SLOT_SIZE + GAP) + GAP;

export const orderWidth = (itemCount: number): number =>
  Math.max(MIN_ORDER_WIDTH, bandWidth(itemCount) + ORDER_PADDING);

/**
 * Returns the x positions of the slots' centers. The slots are spread evenly over an area of width `band`, whose center
 * is at 0.
 */
export function slotCenters(count: number, band: number, slot = SLOT_SIZE): number[] {
  const gap = (band - count * slot) / (count + 1);
  return Array.from({ length: count }, (_, k) => -band / 2 + slot * (k + 0.5) + gap * (k + 1));
}
