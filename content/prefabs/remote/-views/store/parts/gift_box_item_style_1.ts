import { packCell } from '../../../../kit/packs';

export default packCell('gift_box_item_style_1', 'stage_mint', {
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
});
