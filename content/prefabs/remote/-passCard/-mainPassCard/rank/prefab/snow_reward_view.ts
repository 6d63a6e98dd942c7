import { artOf } from '../../../../../kit/art';
import { hollow } from '../../../../../kit/panels';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const ranks = artOf('remote/-passCard/ranks/textures/rows');
const HEIGHT = 620;
const at = within(630, HEIGHT);

/** Places that get a reward, each with the number of the chest's picture. */
const places = [
  ['第 1 名', 1],
  ['第 2 名', 2],
  ['第 3 名', 3],
  ['4 到 10 名', 4],
] as const;

export default dialog('snow_reward_view', { title: '花园奖品', height: HEIGHT }, [
  ...places.map(([place, box], i) =>
    hollow(`place_${i + 1}`, { at: at(315, 142 + i * 108), size: [534, 96] }, [
      text('place', place, { ...type.name, align: 'left', at: [-222, 0] }),
      ranks.picture('box', `rank_box0${box}`, { at: [176, 2], size: [88, 84] }),
    ]),
  ),
  text('when', '季末最后一晚定名次，奖品寄到信箱', { ...type.hint, at: at(315, 566) }),
]);
