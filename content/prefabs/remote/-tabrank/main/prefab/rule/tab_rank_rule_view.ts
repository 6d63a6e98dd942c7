import { node } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { closeButton } from '../../../../../kit/buttons';
import { hollow } from '../../../../../kit/panels';
import { within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const ranks = artOf('remote/-passCard/ranks/textures/rows');
const HEIGHT = 740;
const at = within(630, HEIGHT);

/**
 * One row for each chest: which places get it, and whether these players rise to a higher grade, stay or fall. Code
 * adapts the rows to the player's grade.
 */
const places = [
  ['第 1 名', 1, 1, '晋级'],
  ['第 2 名', 2, 1, '晋级'],
  ['第 3 名', 3, 1, '晋级'],
  ['4 到 9 名', 4, 2, '保级'],
  ['10 到 12 名', 5, 3, '降级'],
] as const;

const assets = { sprites: ([1, 2, 3] as const).map((zone) => ranks.frame(`treetop_${zone}`)) };

export default dialog('tab_rank_rule_view', { title: '本周奖品', height: HEIGHT, closes: false, assets }, [
  ...places.map(([place, box, zone, words], i) =>
    hollow(`place_${i + 1}`, { at: at(315, 142 + i * 108), size: [534, 96] }, [
      text('place', place, { ...type.name, align: 'left', at: [-238, 0] }),
      ranks.picture('box', `rank_box0${box}`, { at: [30, 2], size: [88, 84] }),
      ranks.picture('zone', `treetop_${zone}`, { at: [140, 0] }),
      text('words', words, { ...type.body, align: 'left', at: [170, 0] }),
    ]),
  ),
  node('foot', { at: at(315, 676) }, [], [text('when', '名次在周日晚上定，周一来开箱', { ...type.hint })]),
  closeButton({ at: [289, HEIGHT / 2 - 23] }, 'btn_close'),
]);
