import { node, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';

const head = node('head', { size: [62, 62] });

/** A slot for one player's avatar. The last slot of a row shows a picture that stands for further players. */
export default node('level_user', { size: [62, 62] }, [part(NodeHolder, { nodes: [head] })], [head]);
