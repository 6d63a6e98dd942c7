// A small notice about the progress of a daily task.
import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { artOf } from './art';
import { press } from './buttons';
import { picture } from './picture';
import { text, type } from './text';
import { named } from './view';

const art = artOf('remote/-activity/-mainLineBp/floatingtask/textures/tex');
/** Size of the notice, including the space around its background. */
export const FLOATING_SIZE = [108, 120] as const;

export interface TaskProgress {
  /** What the task counts. See `TaskLook.detail`. */
  readonly detail?: 1 | 2 | 3 | 4 | 5 | 6;
  readonly value?: string;
  readonly done?: boolean;
  readonly thing?: ReturnType<typeof art.frame>;
}

export function taskProgress(
  name: string,
  { detail = 3, value = '0/1', done = false, thing }: TaskProgress = {},
  place: NodeProps = {},
) {
  const card = [98, 110] as const;
  const children: readonly NodeDraft[] = [
    art.picture('task_bg', `task_bg_${detail}`, { size: card }),
    picture('light', 'glow', { at: [0, 14], size: [96, 96] }, { tint: 0xffffff }),
    node('icon', { at: [0, 15], size: [62, 62] }, [
      part(Sprite, { spriteFrame: thing ?? art.frame(`icon0${detail}`) }),
    ]),
    text('value', value, { ...type.amount, size: 22, at: [0, -30], width: 92, active: !done }),
    node('done', { at: [0, -30], active: done }, [], [picture('check', 'check', { scale: 1.25 })]),
    node('click_btn', { size: FLOATING_SIZE }, [press()]),
  ];
  return node(
    name,
    { ...place, size: FLOATING_SIZE },
    [part(NodeHolder, { nodes: named(children) }), part(AssetHolder, { atlas: [art.atlas] })],
    children,
  );
}
