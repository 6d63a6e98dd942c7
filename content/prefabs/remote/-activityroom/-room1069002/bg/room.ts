// The pavilion by the river at night, the room of an event.
import { eventRoom } from '../../../../kit/eventRoom';

export default eventRoom(
  '1069002',
  {
    rockets: {
      objects: ['1090106'],
      at: [-150, -106],
      steps: [{ middle: [0, 20], width: 240, price: [0, 110], work: 1 }],
    },
    pavilion: {
      objects: ['1090101', '1090102'],
      at: [104, -190],
      steps: [
        { middle: [0, 180], width: 400, price: [0, 250], work: 1 },
        { middle: [0, 176], width: 340, price: [0, 250], work: 1 },
      ],
    },
    lilies: {
      objects: ['1090103'],
      at: [-226, -236],
      steps: [{ middle: [0, 50], width: 260, price: [0, 70], work: 1 }],
    },
    tea: { objects: ['1090104'], at: [60, -430], steps: [{ middle: [0, 30], width: 340, price: [0, 66], work: 1 }] },
  },
  { at: [-232, -390], objectId: '1090105' },
);
