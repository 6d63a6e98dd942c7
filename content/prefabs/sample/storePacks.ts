// The store's page of packs.
import { node } from '#engine/prefab/builder';
import { packCell } from '../kit/packs';
import { storeScreen } from '../kit/storeScreen';
import { counters } from './store';

const welcome = packCell('welcome', 'stage_coral', {
  pack: 'pack_180001',
  title: '180001',
  price: '￥6',
  old: '￥12',
  discount: '5折',
  left: '1/1',
  time: '',
  goods: [
    ['res_2', '×110'],
    ['res_1', '×30'],
    ['gift', '×2'],
  ],
  at: [0, -146],
});
const snack = packCell('snack', 'stage_mint', {
  pack: 'pack_180002',
  title: '180002',
  price: '￥3',
  old: '￥5',
  discount: '6折',
  left: '1/1',
  time: '13:20:05',
  goods: [
    ['res_2', '×40'],
    ['res_1', '×50'],
  ],
  at: [0, -422],
});
const picnic = packCell('picnic', 'stage_gold', {
  pack: 'pack_180003',
  title: '180003',
  price: '￥12',
  old: '￥18',
  discount: '6.7折',
  left: '1/1',
  time: '4天',
  goods: [
    ['res_2', '×160'],
    ['res_1', '×30'],
    ['res_3', '×100'],
    ['gift', '×2'],
  ],
  at: [0, -698],
});

const made = storeScreen('packs', {}, [welcome, snack, picnic]);
export default node('packs', made.data, made.parts, [...made.children, counters]);
