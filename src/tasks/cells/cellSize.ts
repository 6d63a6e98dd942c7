/** Side of the slot of one wanted thing, and the room between two. */
export const SLOT_SIZE = 64;
const GAP = 6;
const MIN_ORDER_WIDTH = 164;
const ORDER_PADDING = 34;

/** The band on which the wanted things stand. */
export const bandWidth = (wants: number): number => wants * (SLOT_SIZE + GAP) + GAP;

/** A card grows with the number of things that its order wants. */
export const orderWidth = (wants: number): number => Math.max(MIN_ORDER_WIDTH, bandWidth(wants) + ORDER_PADDING);

/** The middles of the slots, spread evenly over a band around 0. */
export function slotCenters(count: number, band: number, slot = SLOT_SIZE): number[] {
  const gap = (band - count * slot) / (count + 1);
  return Array.from({ length: count }, (_, k) => -band / 2 + slot * (k + 0.5) + gap * (k + 1));
}
