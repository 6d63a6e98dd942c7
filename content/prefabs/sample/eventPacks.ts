// Packs of live events, with their contents.
import { type EventPack, eventPacks } from '../kit/eventPacks';
import { goodsCell } from '../kit/packs';
import { flowers } from '../remote/-activity/-activity_three_gift_pack/-all/-activity26/prefab/three_gift_pack_view';

const small = (shown: 'res_2' | 'res_1' | 'gift', amount: string, side = 92) => goodsCell(shown, amount, {}, side);
export const levels = flowers('levels', true, [
  [small('res_2', '×15', 80), small('res_1', '×25', 80)],
  [small('res_2', '×90'), small('res_1', '×30'), small('gift', '×2')],
  [small('res_2', '×265'), small('res_1', '×50'), small('gift', '')],
  [small('res_2', '×445'), small('res_1', '×50'), small('gift', '')],
]);
const festival: readonly EventPack[] = [
  [
    'stage_plum',
    {
      pack: 'pack_180042',
      title: '180042',
      price: '￥12',
      old: '￥18',
      discount: '6.7折',
      left: '1/1',
      time: '13:20:05',
      goods: [
        ['res_2', '×160'],
        ['res_1', '×30'],
        ['gift', '×2'],
      ],
    },
  ],
  [
    'stage_coral',
    {
      pack: 'pack_180008',
      title: '180008',
      price: '￥18',
      old: '￥28',
      discount: '6.5折',
      left: '2/2',
      time: '',
      goods: [
        ['res_2', '×260'],
        ['res_1', '×50'],
      ],
    },
  ],
];
export const window = eventPacks('window', '南瓜派对', festival, { daily: true });
