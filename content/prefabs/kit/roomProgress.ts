import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { progressBar } from './bars';

/** Boxes are placed from the left end of the bar, this far above its middle. */
const RISE = 63;

/** The progress of a room, with the rewards on its way, for the child view of that name. */
export function roomProgress(width: number, place: NodeProps = {}): NodeDraft {
  const bar = progressBar('progressBar', { width, height: 38 });
  const boxes = node('reward_box_node', { at: [-width / 2, RISE] });
  return node(
    'room_progress',
    place,
    [
      part(NodeHolder, { nodes: [bar, boxes] }),
      part(AssetHolder, { prefabs: [asset('prefab', 'gameassets/roomshared-2/prefabs/reward_box')] }),
    ],
    [bar, boxes],
  );
}
