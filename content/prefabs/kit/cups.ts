import { OfCup } from '#activity/kit/widgets/OfCup';
import { cupIds } from '#content/art/measures';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { artOf } from './art';

const art = artOf('gameassets/-views/task-3/textures/task_texture');

/** Pictures of the points in the cups' passes, one for each cup. */
export const cupPointPictures = cupIds.map((id) => art.frame(`cup_pass_${id}`));
export const firstCupPoint = art.frame('cup_pass_1450001');
/** Example title of a window that shows the cup's name. `adaptToCup` recognizes it. */
export const EXAMPLE_CUP_NAME = '夏日奖杯';

/**
 * Adds OfCup components to the nodes that show `firstCupPoint` or `EXAMPLE_CUP_NAME`. In the game, these nodes show the
 * points or the name of the current cup.
 */
export function adaptToCup(root: NodeDraft): NodeDraft {
  const changes = root.parts.filter(({ type, fields }) => {
    const { spriteFrame, text } = fields as { readonly spriteFrame?: AssetRef; readonly text?: string };
    if (type === Sprite && spriteFrame?.$asset === firstCupPoint.$asset)
      return Object.assign(fields, { atlas: art.atlas });
    return type === Label && text === EXAMPLE_CUP_NAME;
  });
  if (changes.length) Object.assign(root, { parts: [...root.parts, part(OfCup)] });
  for (const child of root.children) adaptToCup(child);
  return root;
}
