import { OfCup } from '#activity/kit/OfCup';
import { cupIds } from '#content/art/cups';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { artOf } from './art';

const art = artOf('gameassets/-views/task-3/textures/task_texture');

/**
 * Pictures of the points of each cup's pass, and the picture of the first cup. Windows that all cups share are drawn
 * with that of the first cup, and `ofCup` replaces it.
 */
export const cupPoints = cupIds.map((id) => art.frame(`cup_pass_${id}`));
export const cupPoint = art.frame('cup_pass_1450001');
/** Example title of a window that shows the cup's name. `ofCup` recognizes it. */
export const CUP = '夏日奖杯';

/**
 * Adds OfCup components below `root`. They replace `cupPoint` and the title `CUP` by the points and the name of the
 * current cup.
 */
export function ofCup(root: NodeDraft): NodeDraft {
  const changes = root.parts.filter(({ type, fields }) => {
    const { spriteFrame, text } = fields as { readonly spriteFrame?: AssetRef; readonly text?: string };
    if (type === Sprite && spriteFrame?.$asset === cupPoint.$asset) return Object.assign(fields, { atlas: art.atlas });
    return type === Label && text === CUP;
  });
  if (changes.length) Object.assign(root, { parts: [...root.parts, part(OfCup)] });
  for (const child of root.children) ofCup(child);
  return root;
}
