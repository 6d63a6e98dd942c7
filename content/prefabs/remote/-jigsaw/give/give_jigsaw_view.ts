import { node } from '#engine/prefab/builder';
import { button } from '../../../kit/buttons';
import { hollow } from '../../../kit/panels';
import { icon } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 640;
const at = within(630, HEIGHT);
const told = (words: string) => text('words', words, { ...type.body, size: 30, at: at(315, 420), width: 520 });

/** The window in which the player sends a jigsaw piece to a friend, or receives one. */
export default dialog('give_jigsaw_view', { title: '一块拼图', height: HEIGHT, options: { destroyWhenClose: true } }, [
  hollow('jigsaw_layout', { at: at(315, 232), size: [534, 284] }, [icon('jigsaw_image', 230)]),
  node(
    'give_box',
    {},
    [],
    [
      told('把这块拼图送给好友吧！'),
      button('cancel_btn', '先不送', { color: 'blue', width: 220, at: at(180, HEIGHT - 96) }),
      button('give_btn', '送出去', { width: 260, at: at(432, HEIGHT - 96) }),
    ],
  ),
  node(
    'receive_box',
    { active: false },
    [],
    [
      told('好友送来一块拼图！'),
      button('happ_get_btn', '开心收下', { size: 'L', width: 360, at: at(315, HEIGHT - 96) }),
    ],
  ),
]);
