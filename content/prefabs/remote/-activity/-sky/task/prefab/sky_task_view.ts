import { RedDotType } from '#common/redDots/RedDotType';
import { type Draft, node } from '#engine/prefab/builder';
import { progressBar } from '../../../../../kit/bars';
import { button, roundButton } from '../../../../../kit/buttons';
import { dotFor } from '../../../../../kit/marks';
import { hollow } from '../../../../../kit/panels';
import { icon, picture } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { skyArt as art } from '../../../../../kit/sky';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 900;
const at = within(630, HEIGHT);
const ROW = [534, 116] as const;

/** A task: what it asks, how far it is, what it pays; the button comes when it is done. */
const row = (i: number): Draft =>
  node(
    `task_${i}`,
    { at: at(315, 396 + i * 126), size: ROW },
    [],
    [
      picture(`ground_${i}`, 'want', { size: ROW }),
      text(`name_${i}`, '飞完 3 场比赛', { ...type.name, size: 26, align: 'left', at: [-244, 26], width: 300 }),
      progressBar(`bar_${i}`, { width: 270, height: 30, at: [-109, -22], label: '1/3', labelName: `progress_${i}` }),
      icon(`reward_${i}`, 62, { at: [88, 6] }),
      text(`count_${i}`, 'x10', { ...type.amount, size: 24, at: [104, -28] }),
      button(`take_${i}`, '领取', { size: 'S', width: 116, at: [196, 0] }),
    ],
  );

export default dialog('sky_task_view', { title: '飞行手账', height: HEIGHT, options: { destroyWhenClose: true } }, [
  hollow('wish_progress_node', { at: at(315, 208), size: [534, 220] }, [
    art.picture('meteor', 'meteor', { at: [-206, 40] }),
    text('wish_words', '集齐流星碎片，许一个愿', { ...type.name, size: 26, at: [44, 62], width: 400 }),
    progressBar('wish_bar', { width: 380, at: [44, 12], label: '10/30', labelName: 'wish_progress' }),
    node(
      'wish_reward_node',
      { at: [-96, -62], size: [300, 84] },
      [],
      [0, 1, 2].map((i) =>
        node(
          `wish_thing_${i}`,
          { at: [(i - 1) * 92, 0], size: [84, 84] },
          [],
          [
            icon(`wish_icon_${i}`, 60, { at: [0, 6] }),
            art.picture(`wish_card_${i}`, 'card', { at: [0, 6], scale: 0.62, active: false }),
            text(`wish_count_${i}`, 'x40', { ...type.amount, size: 22, at: [12, -26] }),
          ],
        ),
      ),
    ),
    button('wish', '许愿', { size: 'M', width: 170, at: [168, -62] }),
  ]),
  ...[0, 1, 2, 3].map(row),
  roundButton('gift_btn', 'gift', { color: 'gold', side: 84, at: at(56, 52), active: false }),
  dotFor([RedDotType.SkyTaskMeteor], 'gift_dot', { at: at(90, 20) }),
]);
