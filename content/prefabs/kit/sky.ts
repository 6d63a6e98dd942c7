import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';

export const skyArt = artOf('remote/-activity/-sky/common/textures/sky');

export const skyFigure = (
  name: string,
  file: 'common/spine/balloon' | 'common/spine/rainbow' | 'entrance/spine/small' | '-competition/liuxing/liuxing',
  plays: string,
  place: NodeProps = {},
  skin = 'default',
): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `remote/-activity/-sky/${file}`), defaultAnimation: plays, skin }),
  ]);
