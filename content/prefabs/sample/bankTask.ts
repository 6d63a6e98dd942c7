// The piggy bank as a cell beside an order, and as a strip at the left edge.
import { node } from '#engine/prefab/builder';
import { bankTask, bankWindow } from '../kit/bankTask';
import { orderCard } from '../kit/board';

export default node(
  'pigs',
  { size: [750, 1334] },
  [],
  [
    orderCard('order', { at: [-150, 200] }),
    bankTask('bank', { at: [60, 200] }),
    node('strip', { at: [-375, -60] }, [], [bankWindow('window')]),
  ],
);
