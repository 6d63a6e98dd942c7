import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { picture } from './picture';

/** What a page stands on: wider than any screen, and no finger reaches what lies behind. */
export const backdrop = (name: string, ...look: readonly ComponentDraft[]): NodeDraft =>
  node(name, { size: [750, 1334] }, [
    ...look,
    part(Widget, { left: -200, right: -200, top: -10, bottom: -10 }),
    part(BlockInput),
  ]);

/** The pattern of a picnic cloth over it. */
export const squares = (opacity = 120): NodeDraft =>
  node('squares', { size: [1100, 1700] }, [
    ...picture('', 'gingham-white', { size: [1100, 1700] }, { tiled: true }).parts,
    part(Opacity, { opacity }),
  ]);
