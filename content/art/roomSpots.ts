// Where things stand in the rooms, back to front: from the middle of the 750 x 1334 room, y up. Figures and prefabs share it.

/** One step of an object, from the object's own point: the middle of what it adds, how wide that is, where its price hangs. */
export interface RoomStep {
  readonly middle: readonly [x: number, y: number];
  readonly width: number;
  readonly price: readonly [x: number, y: number];
}

export interface RoomSpot {
  readonly at: readonly [x: number, y: number];
  readonly steps: readonly RoomStep[];
}

const step = (x: number, y: number, width: number, ...price: readonly [x: number, y: number]): RoomStep => ({
  middle: [x, y],
  width,
  price,
});

export const roomSpots = {
  1060001: {
    window: { at: [-107, 110], steps: [step(0, 140, 380, 0, 150), step(107, 372, 480, 107, 350)] },
    corner: { at: [213, -99], steps: [step(-500, 110, 240, -500, 190), step(0, 190, 300, -14, 290)] },
    sofa: { at: [-70, -171], steps: [step(0, 84, 380, 0, 140), step(40, 110, 240, 40, 174)] },
    floor: { at: [0, -322], steps: [step(0, 0, 480, 0, 66), step(60, 40, 450, -6, 126)] },
  },
  1060002: {
    wall: { at: [-120, 130], steps: [step(0, 120, 300, 0, 130), step(250, 215, 240, 250, 232)] },
    counter: {
      at: [-100, -104],
      steps: [step(0, 80, 480, 20, 130), step(-150, 186, 240, -150, 212), step(70, 180, 240, 66, 206)],
    },
    fridge: { at: [246, -112], steps: [step(0, 190, 300, -10, 262), step(-10, 225, 240, -34, 316)] },
    table: {
      at: [-10, -335],
      steps: [step(0, 30, 440, 0, 92), step(0, 78, 300, 0, 100), step(0, 110, 400, 0, 196)],
    },
  },
  1060003: {
    window: { at: [-60, 130], steps: [step(0, 140, 380, 0, 150), step(60, 352, 480, 60, 330)] },
    wall: {
      at: [216, 180],
      steps: [step(0, 0, 240, -10, 10), step(-50, 44, 240, -50, 74), step(36, 46, 240, 14, 78)],
    },
    bed: { at: [-70, -170], steps: [step(0, 110, 380, 0, 170), step(20, 160, 300, 70, 200)] },
    stand: {
      at: [204, -178],
      steps: [step(0, 56, 240, 0, 106), step(-22, 138, 240, -22, 168), step(28, 130, 240, 28, 156)],
    },
    floor: { at: [0, -335], steps: [step(0, 0, 480, -40, 56), step(-30, 20, 300, -56, 84)] },
  },
  1060004: {
    window: {
      at: [22, 62],
      steps: [step(0, 150, 300, 0, 170), step(0, -90, 300, 0, -60), step(4, -140, 260, 4, -60)],
    },
    shelf: {
      at: [-206, -98],
      steps: [step(0, 215, 300, 0, 300), step(0, 200, 260, 0, 200), step(80, 150, 240, 80, 100)],
    },
    desk: { at: [238, -130], steps: [step(0, 66, 280, 0, 130), step(0, 180, 260, 0, 220)] },
    floor: { at: [0, -335], steps: [step(0, 0, 480, -60, 60), step(-64, 32, 260, -64, 90)] },
    seat: { at: [190, -330], steps: [step(0, 84, 260, 0, 150), step(30, 88, 240, 0, 120)] },
  },
  1060005: {
    hang: { at: [0, 530], steps: [step(-142, -120, 300, -142, -150), step(50, -215, 260, 50, -250)] },
    bench: {
      at: [-196, -122],
      steps: [step(0, 80, 340, 0, 130), step(-40, 180, 260, -40, 200), step(40, 130, 260, 40, 150)],
    },
    tree: { at: [218, -128], steps: [step(0, 150, 320, 0, 250), step(-8, 300, 240, -10, 324)] },
    tea: { at: [206, -322], steps: [step(0, 60, 260, 0, 110), step(0, 128, 260, 0, 150)] },
    pond: {
      at: [-60, -300],
      steps: [step(0, 0, 400, 0, 0), step(-70, 10, 260, -70, 40), step(34, 60, 260, 34, 110)],
    },
  },
} as const satisfies { readonly [room: string]: { readonly [name: string]: RoomSpot } };

export type RoomId = keyof typeof roomSpots;
