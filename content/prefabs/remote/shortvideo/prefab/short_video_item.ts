import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { lookUp } from '../../../kit/cells';
import { icon, sprite } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const SIZE = [150, 168] as const;
const film = asset('spine', 'remote/-activity/entrybuttons-j/spine/cion');

const children = [
  icon('icon', 100, { at: [0, 18] }, 'res_2'),
  text('amount', 'x60', { ...type.amount, size: 32, at: [0, -52] }),
  node('video', { at: [0, 20], scale: 0.8, active: false }, [
    part(Skeleton, { data: film, defaultAnimation: 'iconx' }),
  ]),
  text('video_label', '全集', { ...type.name, size: 28, color: color.coral7, at: [0, -52], active: false }),
];

/** A reward in the pack of the short video. */
export default node('short_video_item', { size: SIZE }, [sprite('reward', { size: SIZE }), lookUp(children)], children);
