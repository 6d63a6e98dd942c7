import { node } from '#engine/prefab/builder';
import { forest as art, figure } from '../../../kit/fireflies';
import { hollow } from '../../../kit/panels';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 640;
const at = within(630, HEIGHT);

/** The window in which the player can start a match of the firefly event. */
export default dialog(
  'firefly_end_view',
  {
    title: '组队抓萤火虫',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    assets: { sprites: [art.frame('end_normal'), art.frame('end_failed')] },
    button: { name: 'begin_btn', label: '找队友' },
  },
  [
    hollow('stage', { at: at(315, 214), size: [534, 270] }, [
      art.picture('wood', 'scene'),
      art.picture('introducation', 'end_normal', { at: [0, 0] }),
      figure('guest', 'firefly', 'idle', { at: [0, 66], scale: 0.9 }),
      node('guid_huangguang', { size: [534, 270] }),
    ]),
    text('words', '三人一队，先攒够的队伍打开宝箱', {
      ...type.body,
      size: 28,
      at: at(315, 392),
      width: 500,
      wraps: true,
    }),
  ],
);
