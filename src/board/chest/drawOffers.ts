import { SelectedChestModel } from '#config/generated/models';
import { itemConfigForId } from '#data/itemTables';

export const OFFER_COUNT = 3;

/** Returns the index of the first item of a slice if `count` items are divided into `slices` parts of similar size. */
export const startOfSlice = (count: number, slices: number, slice: number): number =>
  Math.round((count / slices) * slice);

const drawBetween = (from: number, to: number, random: () => number): number =>
  from + Math.floor(random() * Math.max(1, to - from));

/** Draws the items that a chest offers. If possible, the first item is one from `needed`. */
export function drawOffers(chestId: string, needed: readonly string[], random = Math.random): string[] {
  const pool = SelectedChestModel.modelsArray.filter((row) => row.chestId === chestId).map((row) => row.chestItem);
  const neededOffers = pool.filter((id) => needed.includes(id) && itemConfigForId(id));
  for (const id of needed) {
    const index = pool.indexOf(id);
    if (index >= 0) pool.splice(index, 1);
  }
  const offers = neededOffers.length ? [neededOffers[drawBetween(0, neededOffers.length, random)] ?? ''] : [];
  const slices = OFFER_COUNT - offers.length;
  const edge = (slice: number): number => startOfSlice(pool.length, slices, slice);
  for (let slice = 0; slice < slices; slice++) {
    const id = pool[Math.min(drawBetween(edge(slice), edge(slice + 1), random), pool.length - 1)];
    if (id) offers.push(id);
  }
  return offers;
}
