import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { artOf } from './art';

const art = artOf('remote/-pet/textures/pet');

export const fish = art.frame('fish');
export const fishIcon = (name: string, place: NodeProps = {}): NodeDraft => art.picture(name, 'fish', place);

/** The cat. Code sets its clothes. */
export const cat = (name: string, animation: string, place: NodeProps = {}): NodeDraft =>
  node(name, place, [
    part(Skeleton, { data: asset('spine', 'remote/-pet/cat-2/Cat'), defaultAnimation: animation, mix: 0.1 }),
  ]);
