import { room } from '../../../../kit/room';

export default room(
  1060010,
  {
    river: ['1071007'],
    boat: ['1071008'],
    lilies: ['1071009'],
    lights: ['1071003', '1071004'],
    grill: ['1071010', '1071011'],
    parasol: ['1071006'],
    seat: ['1071005'],
    floor: ['1071012'],
    table: ['1071001', '1071002'],
  },
  [{ npc: 'NPC10', at: [-256, -392], says: ['think_1060010_1', 'think_1060010_2', 'think_1060010_3'] }],
);
