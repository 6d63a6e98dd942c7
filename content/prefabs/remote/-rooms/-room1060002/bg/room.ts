import { room } from '../../../../kit/room';

export default room(
  1060002,
  {
    counter: ['1070201', '1070202', '1070203'],
    fridge: ['1070204', '1070205'],
    wall: ['1070206', '1070207'],
    table: ['1070208', '1070209', '1070210'],
  },
  [
    { npc: 'NPC3', at: [-240, -384], says: ['think_1060002_1', 'think_1060002_2'] },
    { npc: 'NPC5', at: [262, -392], left: true, says: ['think_1060002_3', 'think_1060002_4'] },
  ],
);
