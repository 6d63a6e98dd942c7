import { SelectedChestModel } from '#config/generated/models';
import { itemConfigForId } from '#data/itemTables';

const OFFERS = 3;

const between = (from: number, to: number, random: () => number): number =>
  from + Math.floor(random() * Math.max(1, to - from));

/** What a chest offers: first of all something that an order needs, then things from all over its table. */
export function drawOffers(chestId: string, needed: readonly string[], random = Math.random): string[] {
  const pool = SelectedChestModel.modelsArray.filter((row) => row.chestId === chestId).map((row) => row.chestItem);
  const wanted = pool.filter((id) => needed.includes(id) && itemConfigForId(id));
  for (const id of needed) {
    const at = pool.indexOf(id);
    if (at >= 0) pool.splice(at, 1);
  }
  const offers = wanted.length ? [wanted[between(0, wanted.length, random)] ?? ''] : [];
  const slices = OFFERS - offers.length;
  const edge = (slice: number): number => Math.round((pool.length / slices) * slice);
  for (let slice = 0; slice < slices; slice++) {
    const id = pool[Math.min(between(edge(slice), edge(slice + 1), random), pool.length - 1)];
    if (id) offers.push(id);
  }
  return offers;
}
