import { Skeleton } from '#engine/components/Skeleton';
import { asset, node, part } from '#engine/prefab/builder';
import { lookUp } from '../../../kit/cells';
import { picture } from '../../../kit/picture';

const figure = (name: string) =>
  node(name, { at: [20, -14] }, [
    part(Skeleton, { data: asset('spine', `remote/-balloon/board/spine/${name}`), defaultAnimation: 'idle' }),
  ]);
const children = [
  figure('line'),
  figure('balloon'),
  picture('light', 'glow', { at: [20, 34], size: [190, 190], active: false }),
];

/** The naughty balloon above its item. It can escape to another item. */
export default node('board_limit_balloon', {}, [lookUp(children)], children);
