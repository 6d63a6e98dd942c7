import { doubleBetTips, doubleBetWindow } from '../../../kit/doubleBet';
import { ITEMS, sheetPicture } from '../../../kit/store';

const bread = (shown: 'bread/item_bread_1f36a' | 'bread/item_bread_1f968') =>
  sheetPicture('thing', ITEMS, shown, { at: [112, 6], size: [108, 108] });

export default {
  double_bet_view: doubleBetWindow('double_bet_view', {
    title: '双倍体力',
    once: 'res_1',
    twice: 'energies',
    items: [bread('bread/item_bread_1f36a'), bread('bread/item_bread_1f968')],
  }),
  double_bet_tips_view: doubleBetTips('double_bet_tips_view'),
};
