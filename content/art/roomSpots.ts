// Where things stand in the rooms, back to front: from the middle of the 750 x 1334 room, y up. Figures and prefabs share it.

export interface RoomSpot {
  readonly at: readonly [x: number, y: number];
  /** How far the work on it reaches. */
  readonly width: number;
  /** From there: the middle of what is built, for the work on it, and where its price hangs. */
  readonly middle: readonly [x: number, y: number];
  readonly price: readonly [x: number, y: number];
}

export const roomSpots = {
  1060001: {
    window: { at: [-107, 110], width: 380, middle: [0, 140], price: [0, 150] },
    corner: { at: [213, -99], width: 300, middle: [-50, 170], price: [-112, 318] },
    sofa: { at: [-100, -171], width: 380, middle: [0, 84], price: [0, 140] },
    floor: { at: [0, -335], width: 520, middle: [20, 30], price: [0, 66] },
  },
  1060002: {
    wall: { at: [-120, 130], width: 300, middle: [0, 120], price: [0, 130] },
    counter: { at: [-100, -104], width: 490, middle: [0, 90], price: [20, 140] },
    fridge: { at: [246, -112], width: 260, middle: [0, 190], price: [0, 340] },
    table: { at: [-10, -335], width: 380, middle: [0, 50], price: [0, 92] },
  },
  1060003: {
    window: { at: [-60, 130], width: 380, middle: [0, 140], price: [0, 150] },
    wall: { at: [216, 180], width: 230, middle: [0, 30], price: [36, 12] },
    bed: { at: [-70, -170], width: 380, middle: [0, 100], price: [0, 170] },
    stand: { at: [204, -178], width: 200, middle: [0, 60], price: [0, 106] },
    floor: { at: [0, -335], width: 520, middle: [0, 10], price: [-40, 56] },
  },
  1060004: {
    wall: { at: [60, 270], width: 300, middle: [0, 0], price: [0, 60] },
    shelf: { at: [-222, -100], width: 300, middle: [0, 180], price: [0, 330] },
    desk: { at: [120, -120], width: 300, middle: [0, 70], price: [20, 132] },
    floor: { at: [0, -335], width: 520, middle: [0, 10], price: [-60, 60] },
    seat: { at: [186, -316], width: 240, middle: [0, 84], price: [0, 150] },
  },
  1060005: {
    window: { at: [-20, 110], width: 500, middle: [0, 130], price: [0, 180] },
    tree: { at: [232, -110], width: 300, middle: [0, 150], price: [0, 270] },
    bench: { at: [-176, -120], width: 320, middle: [0, 60], price: [74, 100] },
    floor: { at: [0, -300], width: 480, middle: [-60, -20], price: [-30, 10] },
    tea: { at: [180, -345], width: 260, middle: [0, 50], price: [0, 80] },
  },
} as const satisfies { readonly [room: string]: { readonly [name: string]: RoomSpot } };

export type RoomId = keyof typeof roomSpots;
