import { asset, node } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/FrameworkDefine';
import { button } from '../../../../../kit/buttons';
import { everywhere, placeRibbon, prizeStage, slots } from '../../../../../kit/prizes';
import { text, type } from '../../../../../kit/text';
import { screen } from '../../../../../kit/view';

/** Monday: last week's chest, then the honours that were won. */
export default screen(
  'tab_rank_reward_view',
  {
    options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/reward-2/prefab/reward_item')] },
  },
  [
    node(
      'prop_award_panel',
      {},
      [],
      [
        ...prizeStage(1),
        placeRibbon('ranking_sprite', '上周联赛', 'ranking_label', '3'),
        node(
          'rewardRoot',
          { at: [0, -330] },
          [],
          [
            ...slots(
              (i) => `rewardRoot0${i}`,
              (name, x) => node(name, { at: [x, 0], size: [162, 194], active: false }),
            ),
          ],
        ),
        text('go_btn', '点一下，打开宝箱', { ...type.dim, size: 30, at: [0, -540] }),
        everywhere('all_mask'),
        everywhere('screen', false),
      ],
    ),
    node(
      'honor_panel',
      { active: false },
      [],
      [node('honor_layout'), button('confirm', '收下', { size: 'L', width: 360, at: [0, -480], active: false })],
    ),
  ],
);
