import { button } from '../../../kit/buttons';
import { cat } from '../../../kit/hungryCat';
import { hollow } from '../../../kit/panels';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 640;
const at = within(630, HEIGHT);

/** Asks before the player feeds the cat with a fish that an order needs. */
export default dialog('pet_use_prompt_view', { title: '先等一下', height: HEIGHT, closes: false }, [
  hollow('stage', { at: at(315, 210), size: [534, 260] }, [cat('cat', 'Hungry', { at: [0, -112], scale: 0.78 })]),
  text('words', '有订单正等着它。\n现在就喂给猫咪吗？', {
    ...type.body,
    size: 28,
    at: at(315, 372),
    width: 520,
    wraps: true,
  }),
  button('red_btn', '留着', { size: 'L', width: 244, color: 'red', at: at(180, HEIGHT - 92) }),
  button('ok_btn', '喂猫咪', { size: 'L', width: 244, at: at(450, HEIGHT - 92) }),
]);
