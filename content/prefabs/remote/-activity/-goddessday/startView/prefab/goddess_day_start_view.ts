import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';
import { icon } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-goddessday';
const signs = artOf(`${FOLDER}/common-2/texture`);
const art = artOf(`${FOLDER}/main/textures/wheel`);

/**
 * The window that introduces the shell event. After the event, it shows the energy that the player gets for the
 * remaining shells.
 */
export default eventWindow('goddess_day_start_view', {
  title: '贝壳转盘',
  stage: [
    art.picture('clam', 'clam', { at: [-176, -24], scale: 1.1 }),
    signs.picture('conch', 'conch', { at: [152, -52], scale: 0.94 }),
    signs.picture('coral', 'coral', { at: [204, 18], scale: 0.94 }),
    node('octopus', { at: [0, -12], scale: 1.3 }, [
      part(Skeleton, { data: asset('spine', `${FOLDER}/main/spine/keeper`), defaultAnimation: 'idle' }),
    ]),
  ],
  words: '花掉体力就能攒贝壳。\n转动三圈大转盘，越往里奖越好！',
  soon: '章鱼正在擦亮大转盘。\n很快就能来转了！',
  go: '去攒贝壳',
  result: [
    node(
      'energy',
      {},
      [],
      [
        icon('bolt', 84, { at: [-52, 30] }, 'res_1'),
        text('energy_value', '+37', { ...type.number, size: 60, color: color.gold9, align: 'left', at: [0, 30] }),
        text('words', '剩下的贝壳换成了体力', { ...type.body, at: [0, -38] }),
      ],
    ),
    text('no_shells', '贝壳都转完啦，下次再来玩！', { ...type.body, size: 28, at: [0, 10], active: false }),
  ],
});
