// The pavilion by the river, the room of an event.
import { eventRoom } from '../../../../kit/eventRoom';

export default eventRoom(
  '1069001',
  {
    boat: { objects: ['1090006'], at: [-150, -10], steps: [{ middle: [0, 90], width: 240, price: [0, 150], work: 1 }] },
    pavilion: {
      objects: ['1090001', '1090002'],
      at: [90, -190],
      steps: [
        { middle: [0, 170], width: 380, price: [0, 250], work: 1 },
        { middle: [0, 164], width: 300, price: [0, 250], work: 1 },
      ],
    },
    prints: {
      objects: ['1090003'],
      at: [-210, -270],
      steps: [{ middle: [0, 10], width: 240, price: [0, 56], work: 1 }],
    },
    picnic: { objects: ['1090004'], at: [60, -420], steps: [{ middle: [0, 20], width: 340, price: [0, 66], work: 1 }] },
  },
  { at: [-232, -380], objectId: '1090005' },
);
