import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { NodeHolder } from '#framework/views/NodeHolder';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';

const CELL_SIDE = 150;
const light = node(
  'light',
  {},
  [part(Opacity, { opacity: 110 })],
  [picture('shine', 'glow', { size: [170, 170] }, { additive: true, tint: color.gold3 })],
);
const icon = node('reward_icon', { size: [104, 104] }, [part(Sprite), part(Opacity)]);
const turner = node('anim_node', {}, [], [icon]);
const count = text('reward_count', '×30', { ...type.amount, size: 36, at: [0, -56] });

/** A reward that comes out of a box: its picture, its amount, and a light behind it. */
export default node(
  'reward_item',
  { size: [CELL_SIDE, CELL_SIDE] },
  [part(NodeHolder, { nodes: [light, icon, turner, count] })],
  [light, turner, count],
);
