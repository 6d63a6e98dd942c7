import { button } from '../../../kit/buttons';
import { icon } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 500;
const at = within(630, HEIGHT);

/** Asks for a confirmation before the player declines the last offer of a pass. */
export default dialog('pass_card_sure_view', { title: '不要了吗', height: HEIGHT, closes: false }, [
  icon('gift', 120, { at: at(315, 170) }, 'gift'),
  text('words', '这一期过后，卡就买不到了。\n你领过的礼物都还在。', {
    ...type.name,
    size: 26,
    at: at(315, 276),
    width: 534,
  }),
  button('cancel$Button', '不要了', { size: 'L', width: 240, color: 'grey', at: at(180, 390) }),
  button('think$Button', '再看看', { size: 'L', width: 240, at: at(450, 390) }),
]);
