import { type Draft, node, of, part } from '#engine/prefab/builder';
import { color } from '#framework/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { SelectNode } from '#framework/widgets/SelectNode';
import { press } from '../../../../../kit/buttons';
import { icon, picture } from '../../../../../kit/picture';
import { grid, within } from '../../../../../kit/place';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const HEIGHT = 720;
const at = within(702, HEIGHT);
const TILE = [112, 128] as const;
const heads = ['rabbit', 'fox', 'bear', 'panda', 'cat', 'dog', 'pig', 'koala', 'lion', 'frog'] as const;

/** One group: who leads it, and its number. */
const group = (number: number, place: readonly [x: number, y: number]): Draft => {
  const chosen = number === 1;
  const on = picture('selected', 'card-ready', { size: TILE, active: chosen }, {}, [
    picture('check', 'check', { at: [42, 50], scale: 1.2 }),
  ]);
  const off = picture('unselected', 'card', { size: TILE, active: !chosen });
  return node(
    `group0${number}`,
    { at: place, size: TILE },
    [press(), part(SelectNode, { mSelected: on, mUnSelected: off, mIsSelected: chosen })],
    [
      off,
      on,
      icon('head', 70, { at: [0, 18] }, `head/${heads[number - 1] ?? 'rabbit'}`),
      text('group_name', `${number} 组`, { ...type.name, size: 24, color: color.ink7, at: [0, -36], width: 96 }, [
        part(i18nLabel, { i18nKey: 'rank_group', i18nParams: [String(number)] }),
      ]),
    ],
  );
};

const groups = grid(5, 2, TILE, 10).map((place, i) => group(i + 1, place));

/** Other neighbours to be compared with, once in a season. */
export default dialog(
  'main_slt_group_view',
  { title: '换一组邻居', height: HEIGHT, width: 702, button: { name: 'go_btn', label: '加入' } },
  [
    text('words', '一季只能换一次，换好就重新排名', { ...type.body, size: 26, at: at(351, 138) }),
    node(
      'selectNode',
      { at: at(351, 334), size: [620, 270] },
      [part(SelectGroup, { mSelectNodes: groups.map((each) => of(each, SelectNode)) })],
      [node('itemsRoot', { size: [620, 270] }, [], groups)],
    ),
    text('hint', '跟谁一组都行，花徽章会跟着你', { ...type.hint, at: at(351, 506) }),
  ],
);
