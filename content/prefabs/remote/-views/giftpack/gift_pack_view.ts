// A window that offers one pack, with its picture, contents and price.
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { priceButton } from '../../../kit/buttons';
import { chip, tag } from '../../../kit/marks';
import { inline, picture } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { rewardCell } from '../../../kit/rewards';
import { oldPrice, packPicture, type Stage, stage } from '../../../kit/store';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 856;
const at = within(630, HEIGHT);
/** Width of the picture's background. */
const STAGE_WIDTH = 534;

const rays = node('rays', { at: [0, 180], size: [1400, 1400] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);

/**
 * One of the backgrounds behind the picture. Code shows the background that fits the reason for the offer, such as a
 * new level.
 */
const ground = (name: string, shown: Stage, active: boolean): NodeDraft =>
  stage(name, shown, { size: [STAGE_WIDTH, 316], at: at(315, 250), active }, [
    picture('shine', 'glow', { size: [470, 330], at: [0, -6] }),
  ]);

const reward = (
  line: string,
  shown: 'res_1' | 'res_2' | 'res_3' | 'gift',
  amount: string,
  names: readonly [string, string],
  gold = false,
) => {
  const made = rewardCell(line, { icon: shown, amount, size: [150, 166], gold });
  const [iconName, labelName] = names;
  for (const child of made.children) {
    if (child.data.name === 'icon') Object.assign(child.data, { name: iconName });
    if (child.data.name === 'amount') Object.assign(child.data, { name: labelName });
  }
  return made;
};

export default dialog(
  'gift_pack_view',
  { title: '开业花篮', height: HEIGHT, behind: [rays], options: { showMask: true } },
  [
    ground('diamond_box', 'stage_plum', false),
    ground('power_box', 'stage_gold', false),
    ground('level_box', 'stage_mint', true),
    packPicture('pack_img', 'pack_180005', 1.42, { at: at(315, 240) }),
    tag('discount', '6折', { width: 96, at: at(98, 116) }),
    node(
      'count_down',
      { at: at(315, 414) },
      [],
      [chip('count_ground', '1天 23时', { width: 190, height: 44, icon: 'clock', labelName: 'count_time' })],
    ),
    inline(
      'rewardNode',
      24,
      { at: at(315, 540) },
      [
        reward('diamond_layout', 'res_2', '×90', ['diamond_icon', 'diamond_label'], true),
        reward('power_layout', 'res_1', '×30', ['power_icon', 'power_label']),
        reward('coin_layout', 'res_3', '×100', ['coin_icon', 'coin_label']),
        reward('merge_layout', 'gift', '×2', ['merge_icon', 'merge_label']),
        reward('more_layout', 'gift', '×1', ['more_icon', 'more_label']),
      ],
      STAGE_WIDTH,
    ),
    inline('worth', 12, { at: at(315, 656) }, [
      text('worth_label', '单买要', { ...type.body }),
      oldPrice('￥10', {}, 28),
    ]),
    priceButton('buy_btn', '￥6', { size: 'L', width: 360, labelName: 'price', at: at(315, 738) }),
  ],
);
