import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { eventWindow } from '../../../../../kit/event';
import { icon, picture } from '../../../../../kit/picture';
import { text, type } from '../../../../../kit/text';

const FOLDER = 'remote/-activity/-midautumn/activity';
const art = artOf(`${FOLDER}/textures/texture`);

/**
 * The window that introduces the mini board event. After the event, it grants the rewards that are left on the board.
 */
export default eventWindow('mid_autumn_activity_open_view', {
  title: '迷你棋盘',
  stage: [
    node('cat', { at: [-170, -112], scale: 0.94 }, [
      part(Skeleton, { data: asset('spine', `${FOLDER}/spine/cat`), defaultAnimation: 'idle1' }),
    ]),
    art.picture('candle', 'smallicon_1', { at: [-44, -14], scale: 1.3 }),
    picture('next_1', 'sign-next', { at: [14, -14], size: [34, 34] }, { tint: color.wood5 }),
    art.picture('lantern', 'smallicon_5', { at: [72, -8], scale: 1.6 }),
    picture('next_2', 'sign-next', { at: [130, -14], size: [34, 34] }, { tint: color.wood5 }),
    art.picture('moon', 'smallicon_10', { at: [202, 0], scale: 2 }),
  ],
  words: '合成会带来蜡烛。\n在小棋盘上，点亮一轮满月！',
  soon: '咪咪正在擦灯。\n很快就能来点亮啦！',
  go: '去合成',
  result: [
    icon('gift', 84, { at: [0, 20] }, 'gift'),
    text('words', '棋盘上的礼物，都送给你', { ...type.body, size: 28, at: [0, -48] }),
  ],
});
