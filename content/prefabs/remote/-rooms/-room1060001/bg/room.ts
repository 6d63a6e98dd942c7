import { room } from '../../../../kit/room';

export default room(
  1060001,
  {
    sofa: ['1070101', '1070102'],
    window: ['1070103', '1070104'],
    floor: ['1070105', '1070106'],
    corner: ['1070107', '1070108'],
  },
  [{ npc: 'NPC1', at: [-232, -388], says: ['think_1060001_1', 'think_1060001_2', 'think_1060001_3'] }],
);
