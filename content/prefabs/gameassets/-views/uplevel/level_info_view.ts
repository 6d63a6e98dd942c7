import { BlockInput } from '#engine/components/BlockInput';
import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { asset, node, part } from '#engine/prefab/builder';
import { space } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { progressBar } from '../../../kit/bars';
import { hollow } from '../../../kit/panels';
import { icon, picture, sprite } from '../../../kit/picture';
import { within } from '../../../kit/place';
import { text, type } from '../../../kit/text';
import { dialog } from '../../../kit/view';

const HEIGHT = 516;
const at = within(630, HEIGHT);

export default dialog(
  'level_info_view',
  {
    title: '我的等级',
    height: HEIGHT,
    options: { destroyWhenClose: true },
    assets: { prefabs: [asset('prefab', 'gameassets/-views/uplevel/rewardItem')] },
  },
  [
    hollow('progress', { at: at(315, 156), size: [534, 112] }, [
      node(
        'level',
        { at: [-212, 2], size: [84, 90], touch: [space.touch, space.touch] },
        [sprite('level'), part(BlockInput)],
        [
          picture('ring', 'level-ring', { at: [0, 3] }),
          text('level_label', '7', { ...type.number, on: 'blue', size: 30, at: [0, 3] }),
        ],
      ),
      progressBar('level_pro', {
        width: 380,
        height: 40,
        progress: 0.4,
        label: '8/20',
        labelName: 'exp_label',
        at: [44, 16],
      }),
      text('hint', '布置小屋，就能升级', { ...type.hint, at: [44, -28], width: 380 }, [
        part(i18nLabel, { i18nKey: 'TC_DENGJI_TS' }),
      ]),
    ]),
    text('next', '升级就送', { ...type.name, at: at(315, 248) }),
    node(
      'all_given',
      { at: at(315, 330), active: false },
      [],
      [
        icon('trophy', 110, { at: [0, 34] }, 'trophy'),
        text('thanks', '升级礼物都收齐啦', { ...type.name, at: [0, -58] }),
      ],
    ),
    node('reward_layout', { at: at(315, 364), size: [534, 160] }, [
      part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 24 }),
    ]),
  ],
);
