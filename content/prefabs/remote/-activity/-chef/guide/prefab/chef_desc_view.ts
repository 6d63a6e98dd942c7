import { Sprite } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { press } from '../../../../../kit/buttons';
import { card } from '../../../../../kit/panels';
import { picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { stage } from '../../../../../kit/store';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 720;
const at = within(630, HEIGHT);
const art = artOf('remote/-activity/-chef/textures/chef');
const items = artOf('remote/-merge/chef/icon_merge_items');
const plus = (name: string, sign: string, x: number): NodeDraft =>
  text(name, sign, { ...type.number, size: 56, color: color.wood7, at: at(x, 444) });

/** An ingredient of a recipe. A tap shows its item line. */
const material = (button: string, name: string, x: number): NodeDraft => {
  const made = card(button, { at: at(x, 444), size: [132, 140] }, [
    node(name, { at: [0, 4], size: [104, 104] }, [part(Sprite, { spriteFrame: items.frame('cold/item_cold_1f345') })]),
  ]);
  return node(made.data.name, { ...made.data, touch: [140, 150] }, [...made.parts, press()], made.children);
};

/** A recipe of the kitchen: two items and a machine make a dish. */
export default dialog(
  'chef_desc_view',
  {
    title: '菜谱',
    height: HEIGHT,
    assets: { sprites: [art.frame('icon2001'), art.frame('icon2002')] },
  },
  [
    stage('stage', 'stage_gold', { size: [534, 220], at: at(315, 200) }, [
      node('icon', { at: [0, 8], size: [164, 164] }, [
        part(Sprite, { spriteFrame: items.frame('dish/item_dish_1f354') }),
      ]),
    ]),
    text('dish_name', '番茄咖喱饭', { ...type.heading, at: at(315, 340), width: 500 }),
    material('first_Item', 'first_item_icon', 124),
    plus('plus', '+', 212),
    material('sec_Item', 'sec_item_icon', 300),
    picture('arrow', 'sign-next', { at: at(394, 444), size: [44, 44] }, { tint: color.wood5 }),
    node('box', { at: at(500, 440), size: [144, 144] }, [part(Sprite, { spriteFrame: art.frame('icon2001') })]),
    text('words', '两样都放进去，等一小会儿', { ...type.body, at: at(315, 556) }),
    text('hint', '点食材，看看它从哪儿来', { ...type.hint, at: at(315, 606) }),
  ],
);
