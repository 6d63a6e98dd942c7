import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';
import { icon } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-yuanxiao/board';
const art = artOf(`${FOLDER}/textures/texture`);

/**
 * The window that introduces the dumpling kitchen. After the event, it shows the energy that the player gets for
 * finished dumplings.
 */
export default eventWindow('yuan_xiao_open_view', {
  title: '汤圆铺子',
  stage: [
    art.picture('lantern_left', 'lantern', { at: [-214, 68], scale: 0.9 }),
    art.picture('lantern_right', 'lantern', { at: [214, 68], scale: 0.9 }),
    node('cook', { at: [-128, -112], scale: 0.94 }, [
      part(Skeleton, { data: asset('spine', 'remote/tasknpcspine-j/NPC4'), defaultAnimation: 'NormalIdle1' }),
    ]),
    node('pot', { at: [74, -34], scale: 0.92 }, [
      part(Skeleton, { data: asset('spine', `${FOLDER}/spine/pot`), defaultAnimation: 'idle' }),
    ]),
  ],
  words: '花体力攒面团，三份包一个汤圆。\n合成满满一碗，换回体力！',
  soon: '团团正在揉面团。\n很快就开张啦！',
  go: '去攒面团',
  result: [
    node(
      'with_reward',
      {},
      [],
      [
        icon('bolt', 84, { at: [-52, 30] }, 'res_1'),
        text('reward_value', '+55', { ...type.number, size: 60, color: color.gold9, align: 'left', at: [0, 30] }),
        text('words', '煮好的汤圆换成了体力', { ...type.body, at: [0, -38] }),
      ],
    ),
    text('no_reward', '汤圆都吃完啦，下次再来包！', { ...type.body, size: 28, at: [0, 10], active: false }),
  ],
});
