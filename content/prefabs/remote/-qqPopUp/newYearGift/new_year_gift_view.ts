import { presentWindow } from '../../../kit/presents';

/** The reward for players who opened the game with a coupon link. */
export default presentWindow('new_year_gift_view', {
  title: '见面礼',
  scene: 'coupon',
  words: '带着礼券来的客人，\n这份点心是给你留的。',
  button: { name: 'btn_01', label: '收下' },
});
