import { node } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/FrameworkDefine';
import { tapHint } from '../../../../../kit/marks';
import { everywhere, placeRibbon, prizeStage, slots } from '../../../../../kit/prizes';
import { prize } from '../../../../../kit/ranks';
import { screen } from '../../../../../kit/view';

/** What a day or a season of collecting won. */
export default screen(
  'main_rank_award_view',
  { options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false } },
  [
    ...prizeStage(1),
    placeRibbon('day_ranking_sprite', '每日排行', 'day_ranking_label', '2'),
    placeRibbon('group_ranking_sprite', '小组排行', 'group_ranking_label', '5', false),
    node('challenge_over_node', { active: false }),
    node(
      'prizes',
      { at: [0, -320] },
      [],
      [
        ...slots(
          (i) => `awardItem0${i}`,
          (name, x) => prize(name, x * 0.75),
        ),
      ],
    ),
    tapHint('点一下收进口袋', [0, -540]),
    everywhere('all_mask'),
  ],
);
