// An example window with rewards. Copy it to create a new window.
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { progressBar } from '../kit/bars';
import { hollow } from '../kit/panels';
import { icon, picture } from '../kit/picture';
import { within } from '../kit/place';
import { rewardCell } from '../kit/rewards';
import { text, type } from '../kit/text';
import { dialog } from '../kit/view';

const HEIGHT = 676;
const at = within(630, HEIGHT);

const rays = node('rays', { at: [0, 10], size: [1500, 1500] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);

/** Pieces of paper: distance from the left and upper edge of the window, angle, colour. */
const papers = [
  [131, -110, -20, 0x7cc9ff],
  [512, -130, 12, 0xffd95a],
  [430, -84, -28, 0x7cc9ff],
  [551, -80, -35, 0xa6e668],
  [22, 20, 60, 0xa6e668],
  [641, 110, -30, 0xffd95a],
].map(([left = 0, top = 0, angle = 0, tint]) =>
  picture('paper', 'paper', { at: at(left, top), angle }, tint === undefined ? {} : { tint }),
);

const next = hollow('next_gift', { at: at(315, 432), size: [534, 84] }, [
  text('next_label', '下一份礼物', { ...type.body, align: 'left', at: [-242, 0] }),
  progressBar('next_bar', { width: 250, progress: 7 / 12, label: '7/12', at: [27, 0] }),
  icon('next_icon', 70, { at: [209, 2] }, 'gift'),
]);

export default dialog(
  'congratulations',
  {
    title: '恭喜获得',
    height: HEIGHT,
    button: { name: 'claim_btn', label: '领取' },
    behind: [rays],
  },
  [
    text('heading', '客厅布置完成啦！', { ...type.heading, at: at(315, 99) }),
    text('from', '兔小满送来了谢礼', { ...type.body, at: at(315, 137) }),
    rewardCell('reward_1', { icon: 'res_1', amount: '+30', title: '体力', at: at(129, 269) }),
    rewardCell('reward_2', { icon: 'res_2', amount: '+20', title: '钻石', at: at(315, 269), gold: true }),
    rewardCell('reward_3', { icon: 'toolbox', amount: '×1', title: '工具箱', at: at(501, 269) }),
    next,
    ...papers,
    text('close_hint', '点按空白处关闭', { ...type.dim, color: color.white, at: at(315, 720) }),
  ],
);
