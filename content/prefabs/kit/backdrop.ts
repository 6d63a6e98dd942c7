import { BlockInput } from '#engine/components/BlockInput';
import { Opacity } from '#engine/components/Opacity';
import { Widget } from '#engine/components/Widget';
import { type ComponentDraft, type NodeDraft, node, part } from '#engine/prefab/builder';
import { picture } from './picture';

/** A page's background. It reaches beyond the sides of the screen and blocks touches on nodes behind it. */
export const backdrop = (name: string, ...look: readonly ComponentDraft[]): NodeDraft =>
  node(name, { size: [750, 1334] }, [
    ...look,
    part(Widget, { left: -200, right: -200, top: -10, bottom: -10 }),
    part(BlockInput),
  ]);

/** A white checked pattern over the background. `opacity` is 0 to 255. */
export const squares = (opacity = 120): NodeDraft =>
  node('squares', { size: [1100, 1700] }, [
    ...picture('', 'gingham-white', { size: [1100, 1700] }, { tiled: true }).parts,
    part(Opacity, { opacity }),
  ]);
