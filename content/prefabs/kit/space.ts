import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';

export const spaceArt = artOf('remote/-spaceTravel/common/textures/space');
export const planetArt = artOf('remote/-spaceTravel/travel/textures/travel');

export const spaceFigure = (
  name: string,
  file: 'ship' | 'splash' | 'BG' | 'zhuanchang',
  plays: string,
  place: NodeProps = {},
  skin = 'default',
): NodeDraft =>
  node(name, place, [
    part(Skeleton, {
      data: asset('spine', `remote/-spaceTravel/common/spine/${file}`),
      defaultAnimation: plays,
      skin,
    }),
  ]);
