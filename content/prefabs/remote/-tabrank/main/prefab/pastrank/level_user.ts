import { node, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';

const head = node('head', { size: [62, 62] });

/** A slot for a player's avatar, or for the picture that stands for further players. */
export default node('level_user', { size: [62, 62] }, [part(NodeHolder, { nodes: [head] })], [head]);
