import { Sprite } from '#engine/components/Sprite';
import { StencilMask } from '#engine/components/StencilMask';
import { type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { RemoteSprite } from '#framework/widgets/RemoteSprite';
import { find } from './find';
import { chip } from './marks';
import { icon, picture } from './picture';
import { text, type } from './text';

/** A player's avatar in a white ring. The class `Avatar` sets the picture. */
export function avatar(name: string, side: number, place: Omit<NodeProps, 'size'> = {}): NodeDraft {
  const size = [side, side] as const;
  const inner = side * 0.9;
  const circle = part(StencilMask, { shapes: [{ kind: 'circle', x: 0, y: 0, radius: inner / 2 }] });
  const own = node(
    'mask',
    { size, active: false },
    [circle],
    [node('content', { size: [inner, inner] }, [part(RemoteSprite)])],
  );
  const standard = icon('default_mask', inner * 0.92, {}, 'default_avatar');
  const frame = node('avatar_frame', { size: [side * 1.3, side * 1.3], active: false }, [part(Sprite)]);
  const parts = [
    picture('ring', 'disc', { size }),
    picture('ground', 'disc', { size: [inner, inner] }, { tint: color.gold3 }),
    standard,
    own,
    frame,
  ];
  return node(name, { ...place, size }, [part(NodeHolder, { nodes: [standard, own, ...own.children, frame] })], parts);
}

/** A remaining time, which the class `Clock` updates. "over_label" replaces "time_label" when the time is over. */
export function clock(name: string, over = '已结束', place: Omit<NodeProps, 'size'> = {}): NodeDraft {
  const made = chip(name, '02:13:45', { ...place, icon: 'clock', labelName: 'time_label' });
  const label = text('over_label', over, { ...type.body, color: color.white, at: [22, 0], active: false });
  return node(
    name,
    made.data,
    [...made.parts, part(NodeHolder, { nodes: [find(made, 'time_label'), label] })],
    [...made.children, label],
  );
}
