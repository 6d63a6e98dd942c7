import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { confetti } from './clips';

const happyCharacter = (name: string, who: string, [x, y]: readonly [number, number]): NodeDraft =>
  node(name, { at: [x, y], scale: 0.96 }, [
    part(Skeleton, { data: asset('spine', `remote/tasknpcspine-j/${who}`), defaultAnimation: 'NormalIdle3' }),
  ]);

/**
 * Confetti, and two characters at the upper corners of a window with this width and height. For the option `behind` of
 * the window.
 */
export const party = (width: number, height: number): readonly NodeDraft[] => [
  confetti('paper', { at: [0, height / 2 - 60] }, { playOnLoad: true }),
  happyCharacter('left_friend', 'NPC5', [110 - width / 2, height / 2 - 46]),
  happyCharacter('right_friend', 'NPC3', [width / 2 - 110, height / 2 - 46]),
];
