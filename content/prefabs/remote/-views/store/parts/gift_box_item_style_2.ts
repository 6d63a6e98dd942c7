import { packCell } from '../../../../kit/packs';

export default packCell('gift_box_item_style_2', 'stage_gold', {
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
});
