import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { progressBar } from './bars';

/** Height of the reward boxes above the middle of the bar. */
const BOX_Y = 63;

/** The progress bar of a room, with an empty node for the reward boxes. */
export function roomProgress(width: number, place: NodeProps = {}): NodeDraft {
  const bar = progressBar('progressBar', { width, height: 38 });
  const boxes = node('reward_box_node', { at: [-width / 2, BOX_Y] });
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
