import { eventWindow } from '../../../../../kit/event';
import { hearts, riverside } from '../../../../../kit/riverside';

/** The window that introduces the riverside event. */
export default eventWindow('lover_open_view', {
  title: '河边约会',
  stage: riverside(
    hearts([
      [-96, 96, 44],
      [104, 88, 36],
    ]),
  ),
  words: '完成订单会收到爱心。\n用爱心，布置河边的小亭子！',
  soon: '河边要修一座小亭子。\n再等一等，约会就开始！',
  go: '去亭子',
});
