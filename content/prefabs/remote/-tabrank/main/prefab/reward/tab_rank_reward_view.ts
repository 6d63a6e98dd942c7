import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { artOf } from '../../../../../kit/art';
import { button } from '../../../../../kit/buttons';
import { chip } from '../../../../../kit/marks';
import { picture } from '../../../../../kit/picture';
import { placeRibbon, prizeStage, slots, tapArea } from '../../../../../kit/prizes';
import { screen } from '../../../../../kit/view';

const art = artOf('remote/-tabrank/pastrank/textures/past');
const prefab = (path: string) => asset('prefab', path);

/** The rewards for a past week of the league: a chest, or the titles that the player has won. */
export default screen(
  'tab_rank_reward_view',
  {
    options: { viewAnimation: ViewAnimation.Default, hideWhenClickMask: false },
    assets: {
      prefabs: [
        prefab('gameassets/-views/reward-2/prefab/reward_item'),
        prefab('remote/-tabrank/main/prefab/reward/tab_honor_reward_view'),
      ],
      sprites: [art.frame('open_label'), art.frame('continue_label')],
    },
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
        node(
          'go_btn',
          { at: [0, -520] },
          [],
          [
            picture('face', 'btn-green-l', { size: [360, 108] }),
            art.picture('go_word', 'open_label', { at: [0, 7], scale: 1.2 }),
          ],
        ),
        tapArea('all_mask'),
        tapArea('screen', false),
      ],
    ),
    node(
      'honor_panel',
      { active: false },
      [],
      [
        node('honor_layout', { at: [0, 60], scale: 0.86 }, [
          part(Layout, {
            type: LayoutType.Grid,
            columns: 2,
            resizeMode: ResizeMode.Container,
            spacingX: 112,
            spacingY: 60,
          }),
        ]),
        chip('honor_hint', '在自己的名次上点开称号，戴给大家看', {
          words: true,
          width: 540,
          height: 56,
          at: [0, -400],
        }),
        button('confirm', '收下', { size: 'L', width: 360, at: [0, -500], active: false }),
      ],
    ),
  ],
);
