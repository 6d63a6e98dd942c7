// The bay, the room of the summer cup.
import { cupRoom } from '../../../../kit/cupRoom';

export default cupRoom('1530001', {
  stage: {
    objects: ['1540006', '1540009', '1540014'],
    at: [-176, 66],
    steps: [
      { middle: [0, 10], width: 240, price: [0, 90], work: 1 },
      { middle: [0, 40], width: 240, price: [0, 120], work: 1 },
      { middle: [0, 90], width: 160, price: [0, 150], work: 1 },
    ],
  },
  tower: {
    objects: ['1540004', '1540008', '1540011', '1540013'],
    at: [196, 40],
    steps: [
      { middle: [0, 30], width: 200, price: [0, 96], work: 1 },
      { middle: [0, 170], width: 150, price: [0, 190], work: 1 },
      { middle: [0, 330], width: 140, price: [0, 340], work: 1 },
      { middle: [0, 334], width: 160, price: [0, 420], work: 1 },
    ],
  },
  hammock: {
    objects: ['1540002', '1540005', '1540010'],
    at: [-146, -176],
    steps: [
      { middle: [0, 130], width: 300, price: [0, 150], work: 1 },
      { middle: [0, 70], width: 220, price: [0, 110], work: 1 },
      { middle: [0, 110], width: 140, price: [0, 180], work: 1 },
    ],
  },
  bar: {
    objects: ['1540001', '1540003', '1540007', '1540012'],
    at: [140, -350],
    steps: [
      { middle: [0, 60], width: 260, price: [0, 60], work: 1 },
      { middle: [0, 130], width: 220, price: [0, 150], work: 1 },
      { middle: [0, 250], width: 280, price: [0, 250], work: 1 },
      { middle: [0, 220], width: 280, price: [0, 200], work: 1 },
    ],
  },
});
