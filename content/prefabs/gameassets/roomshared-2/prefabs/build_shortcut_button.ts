import { atlasFrame } from '#engine/assets/formats';
import { asset, node, part } from '#engine/prefab/builder';
import { AssetHolder } from '#framework/views/AssetHolder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { pay } from '../../../kit/buttons';
import { bubble } from '../../../kit/marks';
import { icon, inline } from '../../../kit/picture';
import { text, type } from '../../../kit/text';

const SIGNS = 'gameassets/roomshared-2/textures/signs';
const signs = ['icon_levelup01', 'icon_levelup03', 'icon_levelup18', 'pic_magnifier', 'icon_huihua'] as const;

const star = icon('icon', 52, {}, 'res_0');
const price = text('price', '5', { ...type.number, size: 32 });
const paper = bubble('btn', { width: 112, height: 68, tail: 0, at: [0, 46] }, [
  inline('content', 4, { at: [0, 2] }, [star, price]),
]);
const btn = node('btn', { ...paper.data, touch: [112, 88] }, [...paper.parts, pay()], paper.children);

/** A button in the room that shows a price, such as for the next stage of a piece of furniture. */
export default node(
  'build_shortcut_button',
  {},
  [
    part(NodeHolder, { nodes: [btn, star, price] }),
    part(AssetHolder, { sprites: signs.map((name) => asset('spriteFrame', atlasFrame(SIGNS, name))) }),
  ],
  [btn],
);
