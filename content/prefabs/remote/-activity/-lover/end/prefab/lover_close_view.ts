import { color } from '#framework/constants/style';
import { eventWindow } from '../../../../../kit/event';
import { icon, inline, picture } from '../../../../../kit/picture';
import { riverside } from '../../../../../kit/riverside';
import { text, type } from '../../../../../kit/text';

/** The window after the end of the riverside event. It exchanges the remaining hearts for stars. */
export default eventWindow('lover_close_view', {
  title: '约会结束啦',
  stage: riverside(),
  words: '',
  go: '好的',
  result: [
    inline('exchange', 12, { at: [0, 26] }, [
      icon('heart', 72, {}, 'heart'),
      text('hearts', '×37', { ...type.number, size: 44, color: color.coral7 }),
      picture('arrow', 'sign-next', { size: [46, 46] }, { tint: color.ink5 }),
      icon('reward_item', 78, {}, 'res_0'),
      text('number', '×19', { ...type.number, size: 52, color: color.gold9 }),
    ]),
    text('result_words', '剩下的爱心，都换成星星送给你', { ...type.body, at: [0, -44] }),
  ],
});
