import { room } from '../../../../kit/room';

export default room(
  1060009,
  {
    window: ['1070901'],
    kite: ['1070902'],
    balloon: ['1070907'],
    tent: ['1070905', '1070906'],
    shelf: ['1070908', '1070909'],
    blocks: ['1070911', '1070912'],
    horse: ['1070910'],
    track: ['1070903', '1070904'],
  },
  [{ npc: 'NPC6', at: [-256, -388], says: ['think_1060009_1', 'think_1060009_2', 'think_1060009_3'] }],
);
