// Positions of furniture in the rooms. They are measured from the centre of the 750 x 1334 room, with y up.

/**
 * One level of a piece of furniture: centre of the new parts, width of the cloud that covers them while they are added,
 * and position of the price. Positions are relative to the furniture.
 */
export interface RoomStep {
  readonly middle: readonly [x: number, y: number];
  readonly width: number;
  readonly price: readonly [x: number, y: number];
  /** Number of purchases that complete this level. */
  readonly work: number;
}

export interface RoomSpot {
  readonly at: readonly [x: number, y: number];
  readonly steps: readonly RoomStep[];
}

const step = (x: number, y: number, width: number, priceX: number, priceY: number, work = 1): RoomStep => ({
  middle: [x, y],
  width,
  price: [priceX, priceY],
  work,
});

export const roomSpots = {
  1060001: {
    window: { at: [-107, 110], steps: [step(0, 140, 380, 0, 150), step(107, 372, 480, 107, 350)] },
    corner: { at: [213, -99], steps: [step(-500, 110, 240, -429, 190), step(0, 190, 300, -14, 290)] },
    sofa: { at: [-70, -171], steps: [step(0, 84, 380, 0, 140), step(40, 110, 240, 40, 174)] },
    floor: { at: [0, -322], steps: [step(0, 0, 480, 0, 66), step(60, 40, 450, -6, 126)] },
  },
  1060002: {
    wall: { at: [-120, 130], steps: [step(0, 120, 300, 0, 130), step(250, 215, 240, 250, 232)] },
    counter: {
      at: [-100, -104],
      steps: [step(0, 80, 480, 20, 130), step(-150, 186, 240, -116, 212), step(70, 180, 240, 66, 206)],
    },
    fridge: { at: [246, -112], steps: [step(0, 190, 300, -30, 262), step(-10, 225, 240, -34, 316)] },
    table: {
      at: [-10, -335],
      steps: [step(0, 30, 440, 0, 92), step(0, 78, 300, 0, 100), step(0, 110, 400, 0, 196)],
    },
  },
  1060003: {
    window: { at: [-60, 130], steps: [step(0, 140, 380, 0, 150), step(60, 352, 480, 60, 330)] },
    wall: {
      at: [216, 180],
      steps: [step(0, 0, 240, -10, 10), step(-50, 44, 240, -50, 74), step(36, 46, 240, 0, 78)],
    },
    bed: { at: [-70, -170], steps: [step(0, 110, 380, 0, 170), step(20, 160, 300, 70, 200)] },
    stand: {
      at: [204, -178],
      steps: [step(0, 56, 240, 0, 106), step(-22, 138, 240, -22, 168), step(28, 130, 240, 12, 156)],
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
    desk: { at: [238, -130], steps: [step(0, 66, 280, -22, 130), step(0, 180, 260, -22, 220)] },
    floor: { at: [0, -335], steps: [step(0, 0, 480, -60, 60), step(-64, 32, 260, -64, 90)] },
    seat: { at: [190, -330], steps: [step(0, 84, 260, 0, 150), step(30, 88, 240, 0, 120)] },
  },
  1060005: {
    hang: { at: [0, 530], steps: [step(-142, -120, 300, -142, -150), step(50, -215, 260, 50, -250, 2)] },
    bench: {
      at: [-196, -122],
      steps: [step(0, 80, 340, 0, 130), step(-40, 180, 260, -20, 200), step(40, 130, 260, 40, 150)],
    },
    tree: { at: [218, -128], steps: [step(0, 150, 320, -2, 250), step(-8, 300, 240, -10, 324)] },
    tea: { at: [232, -322], steps: [step(0, 60, 260, 0, 110), step(0, 128, 260, 0, 150)] },
    pond: {
      at: [-72, -300],
      steps: [step(0, 0, 400, 0, 0), step(-70, 10, 260, -70, 40), step(34, 60, 260, 34, 110, 2)],
    },
  },
  1060006: {
    sky: { at: [-60, 270], steps: [step(0, 110, 300, 0, 130), step(0, 110, 300, 0, 130, 2)] },
    wall: { at: [-62, 204], steps: [step(-10, 0, 260, 0, 0, 2), step(262, 54, 240, 262, 60, 2)] },
    cabinet: { at: [-190, -112], steps: [step(0, 90, 300, 0, 140), step(0, 220, 260, -10, 230, 2)] },
    still: { at: [258, -128], steps: [step(0, 80, 240, -42, 130, 2), step(0, 200, 240, -42, 216, 2)] },
    floor: { at: [0, -335], steps: [step(0, 0, 480, -60, 20, 2)] },
    easel: {
      at: [70, -232],
      steps: [step(0, 190, 300, 0, 240), step(0, 230, 260, 0, 250, 2), step(60, 370, 240, 60, 390, 2)],
    },
  },
  1060007: {
    window: { at: [20, 300], steps: [step(0, 0, 300, 0, 40, 2), step(-40, -8, 240, -40, 0, 3)] },
    rack: { at: [250, -108], steps: [step(0, 130, 260, -34, 200, 2), step(0, 120, 240, -34, 150, 3)] },
    sink: {
      at: [-222, -112],
      steps: [step(0, 80, 260, 6, 120), step(10, 270, 240, 14, 290, 2), step(30, 180, 240, 26, 200, 2)],
    },
    floor: { at: [10, -322], steps: [step(0, 0, 480, -60, 20, 2), step(130, 60, 240, 130, 100, 3)] },
    tub: {
      at: [16, -196],
      steps: [step(0, 80, 380, 0, 120), step(-60, 170, 300, -60, 190, 2), step(40, 180, 300, 40, 190, 2)],
    },
  },
  1060008: {
    curtain: { at: [0, 530], steps: [step(0, -40, 480, -190, -230, 2), step(0, -80, 480, 0, -130, 3)] },
    lamp: { at: [0, 530], steps: [step(0, -170, 260, 0, -230, 3)] },
    stage: { at: [0, -176], steps: [step(0, 10, 480, -150, 20, 3)] },
    phono: { at: [-258, -128], steps: [step(0, 120, 260, 42, 200, 2), step(496, -150, 240, 496, -130, 3)] },
    drum: { at: [252, -236], steps: [step(0, 50, 240, 0, 80, 2), step(20, 200, 240, -36, 240, 3)] },
    piano: {
      at: [0, -160],
      steps: [step(0, 110, 340, 0, 170), step(20, 190, 260, 10, 220, 2), step(20, 176, 260, 20, 200, 2)],
    },
    seat: { at: [20, -352], steps: [step(0, 40, 340, 0, 60, 4)] },
  },
  1060009: {
    window: { at: [0, 330], steps: [step(0, 0, 340, 0, 40, 3)] },
    kite: { at: [0, 330], steps: [step(30, 20, 240, 30, -44, 4)] },
    balloon: { at: [-190, -124], steps: [step(0, 440, 240, 0, 460, 5)] },
    tent: { at: [-190, -124], steps: [step(0, 130, 300, 0, 200, 2), step(0, 60, 260, 0, 90, 3)] },
    shelf: { at: [228, -110], steps: [step(0, 110, 300, -12, 170, 2), step(0, 120, 260, -12, 150, 3)] },
    blocks: { at: [10, -150], steps: [step(0, 70, 260, 0, 110, 2), step(0, 190, 240, 0, 210, 3)] },
    horse: { at: [262, -262], steps: [step(0, 70, 240, 0, 110, 4)] },
    track: { at: [0, -308], steps: [step(0, 0, 480, -60, 0, 2), step(0, -60, 380, 0, -20, 3)] },
  },
  1060010: {
    river: { at: [0, 50], steps: [step(-90, 90, 260, -90, 150, 4)] },
    boat: { at: [0, 50], steps: [step(20, 40, 240, 24, 70, 5)] },
    lilies: { at: [0, 50], steps: [step(96, 20, 420, 160, 52, 5)] },
    lights: { at: [0, 420], steps: [step(0, 0, 480, 0, -20, 2), step(0, -60, 480, 0, -100, 3)] },
    grill: { at: [248, -150], steps: [step(0, 80, 240, -26, 120, 2), step(0, 160, 240, -32, 180, 3)] },
    parasol: { at: [-226, -170], steps: [step(-40, 220, 300, 10, 250, 5)] },
    seat: { at: [-226, -170], steps: [step(0, 60, 300, -10, 90, 4)] },
    floor: { at: [30, -226], steps: [step(0, 90, 340, 0, 140, 5)] },
    table: { at: [40, -330], steps: [step(0, 40, 400, 0, 60, 2), step(0, 100, 340, 0, 130, 3)] },
  },
} as const satisfies { readonly [room: string]: { readonly [name: string]: RoomSpot } };

export type RoomId = keyof typeof roomSpots;
