import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';

const COMMON = 'remote/-firefly/common';

export const forest = artOf(`${COMMON}/textures/forest`);

export type ForestFigure = 'firefly' | 'rival' | 'lantern_ours' | 'lantern_theirs' | 'treasure' | 'treasure_king';

export const figure = (name: string, shown: ForestFigure, animation: string, place: NodeProps = {}): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', `${COMMON}/spine/${shown}`), defaultAnimation: animation, loop: true }),
  ]);
