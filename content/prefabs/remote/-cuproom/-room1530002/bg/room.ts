// The lake, the room of the autumn cup.
import { cupRoom } from '../../../../kit/cupRoom';

export default cupRoom('1530002', {
  pier: {
    objects: ['1540106', '1540109', '1540114'],
    at: [40, -66],
    steps: [
      { middle: [0, 0], width: 220, price: [0, 60], work: 1 },
      { middle: [10, -40], width: 200, price: [0, 30], work: 1 },
      { middle: [0, 40], width: 180, price: [0, 110], work: 1 },
    ],
  },
  mill: {
    objects: ['1540104', '1540108', '1540111', '1540113'],
    at: [182, 40],
    steps: [
      { middle: [0, 20], width: 200, price: [0, 90], work: 1 },
      { middle: [0, 130], width: 130, price: [0, 180], work: 1 },
      { middle: [0, 250], width: 130, price: [0, 280], work: 1 },
      { middle: [0, 240], width: 200, price: [0, 300], work: 1 },
    ],
  },
  tree: {
    objects: ['1540102', '1540105', '1540110'],
    at: [-196, -166],
    steps: [
      { middle: [0, 180], width: 280, price: [0, 190], work: 1 },
      { middle: [88, 100], width: 110, price: [80, 120], work: 1 },
      { middle: [88, 90], width: 100, price: [80, 150], work: 1 },
    ],
  },
  camp: {
    objects: ['1540101', '1540103', '1540107', '1540112'],
    at: [150, -350],
    steps: [
      { middle: [20, 100], width: 260, price: [20, 110], work: 1 },
      { middle: [-170, 30], width: 130, price: [-170, 80], work: 1 },
      { middle: [-170, 80], width: 140, price: [-170, 130], work: 1 },
      { middle: [-60, 120], width: 300, price: [-60, 190], work: 1 },
    ],
  },
});
