import { describe, expect, it } from 'vitest';
import { furniture } from '../anim/figures.mjs';
import { levelFrames } from '../anim/recipes/rooms.mjs';
import { type RoomSpot, roomSpots } from './roomSpots';

const spotsOf = (room: string) =>
  Object.entries((roomSpots as { readonly [room: string]: { readonly [name: string]: RoomSpot } })[room] ?? {});

/** Returns the area of a price bubble. `dx` and `dy` are the position of its tip, relative to the furniture. */
function priceOf({ at: [x, y] }: RoomSpot, [dx, dy]: readonly [number, number]) {
  return { left: x + dx - 56, right: x + dx + 56, bottom: y + dy + 12, top: y + dy + 80 };
}

/**
 * `COLUMN_WIDTH` is the width of the columns of entrances at the left and right edge of a phone screen. `phones` has
 * the upper and lower end of each column, measured from the centre of the screen. y points up.
 */
const COLUMN_WIDTH = 94;
const phones = [
  { name: 'phone', roomScale: 1, left: { top: 521, bottom: 26 }, right: { top: 499, bottom: 4 } },
  { name: 'tall phone', roomScale: 1.04, left: { top: 666, bottom: 68 }, right: { top: 644, bottom: 46 } },
] as const;
/** Rooms are scaled around this y, so points at this height do not move. */
const ROOM_ORIGIN_HEIGHT = 265;

function underEntrances(spot: RoomSpot, price: readonly [number, number]): readonly string[] {
  const { left, right, bottom, top } = priceOf(spot, price);
  const middle = (left + right) / 2;
  return phones.flatMap(({ name, roomScale, left: first, right: second }) => {
    const x = middle * roomScale;
    const rise = ROOM_ORIGIN_HEIGHT + (bottom - 12 - ROOM_ORIGIN_HEIGHT) * roomScale - (bottom - 12);
    const beside = (column: { readonly top: number; readonly bottom: number }) =>
      bottom + rise < column.top && top + rise > column.bottom;
    const isLeft = x - 56 < COLUMN_WIDTH - 375 && beside(first);
    const isRight = x + 56 > 375 - COLUMN_WIDTH && beside(second);
    return isLeft || isRight ? [name] : [];
  });
}

describe.each(Object.keys(roomSpots))('room %s', (room) => {
  const objects = Object.entries(furniture).find(([path]) => path.includes(room))?.[1] ?? {};

  it('puts the centre of each building step inside the new parts', () => {
    for (const [name, { steps }] of spotsOf(room)) {
      const frames = levelFrames(objects[name]?.levels ?? []);
      expect(frames, name).toHaveLength(steps.length);
      for (const [i, { middle }] of steps.entries()) {
        const [left = 0, bottom = 0, right = 0, top = 0] = frames[i] ?? [];
        const [x, y] = middle;
        expect(x > left && x < right && y > bottom && y < top, `${name}, step ${i + 1}`).toBe(true);
      }
    }
  });

  it('shows all prices between the counters and the build button, without overlaps', () => {
    const prices = spotsOf(room).flatMap(([name, spot]) =>
      spot.steps.map(({ price }, i) => ({ name, step: `${name} ${i + 1}`, ...priceOf(spot, price) })),
    );
    const lost = prices.filter(
      ({ left, right, bottom, top }) => left < -375 || right > 375 || top > 560 || bottom < -400,
    );
    const covered = prices.flatMap((a) =>
      prices
        .filter((b) => a.name < b.name && a.left < b.right && b.left < a.right && a.bottom < b.top && b.bottom < a.top)
        .map((b) => `${a.step} and ${b.step}`),
    );
    expect([lost.map(({ step }) => step), covered]).toEqual([[], []]);
  });

  it('shows no price below an entrance', () => {
    const covered = spotsOf(room).flatMap(([name, spot]) =>
      spot.steps.flatMap(({ price }, i) =>
        underEntrances(spot, price).map((phone) => `${name} ${i + 1} on a ${phone}, at ${spot.at[0] + price[0]}`),
      ),
    );
    expect(covered).toEqual([]);
  });
});
