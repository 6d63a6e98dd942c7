import type { NodeDraft } from '#engine/prefab/builder';
import { artOf } from './art';
import { picture } from './picture';
import type { Spot } from './place';
import { actor } from './stage';

const art = artOf('remote/-activity/-lover/common/texture');

/** A picture for the windows of the riverside event: a pavilion with two characters. */
export const riverside = (more: readonly NodeDraft[] = []): readonly NodeDraft[] => [
  picture('shine', 'glow', { size: [520, 300] }),
  art.picture('pavilion', 'pavilion', { at: [0, -22], scale: 1.02 }),
  actor('frog', 'remote/tasknpcspine-j/NPC10', { plays: 'NormalIdle1', at: [-190, -118], scale: 0.86 }),
  actor('rabbit', 'gameassets/tasknpcspine-4/NPC1', { plays: 'NormalIdle1', at: [190, -118], scale: [-0.86, 0.86] }),
  ...more,
];

export const hearts = (spots: readonly (readonly [...Spot, size: number])[]): readonly NodeDraft[] =>
  spots.map(([x, y, size], i) => picture(`heart${i}`, 'heart', { at: [x, y], size: [size, size] }));
