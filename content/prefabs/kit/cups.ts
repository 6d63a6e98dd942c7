// What all cups show of their passes.

import { OfCup } from '#activity/kit/OfCup';
import { cupIds } from '#content/art/cups';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';
import { artOf } from './art';

const art = artOf('gameassets/-views/task-3/textures/task_texture');

/** What each cup pays for its pass, and that of the first one for screens that all cups share (`ofCup`). */
export const cupPoints = cupIds.map((id) => art.frame(`cup_pass_${id}`));
export const cupPoint = art.frame('cup_pass_1450001');
/** The title of such a screen, where it is the cup's name. */
export const CUP = '夏日奖杯';

/** On the screen of another cup, its points and its name stand in these places. */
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
