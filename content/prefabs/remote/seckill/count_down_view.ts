// The countdown before a flash sale.
import { picture } from '../../kit/picture';
import { text, type } from '../../kit/text';
import { screen } from '../../kit/view';

export default screen('count_down_view', { options: { showMask: true, hideWhenClickMask: false } }, [
  picture('shine', 'glow', { size: [720, 720] }),
  text('words', '秒杀马上开始', { ...type.ribbon, on: 'coral', at: [0, 170] }),
  text('count_time_label', '5', { ...type.amount, size: 200 }),
]);
