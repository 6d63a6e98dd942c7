import { atlasFrame } from '#engine/assets/formats';
import { Sprite } from '#engine/components/Sprite';
import { asset, node, part } from '#engine/prefab/builder';
import { NodeHolder } from '#framework/views/NodeHolder';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { progressBar } from '../../../../kit/bars';
import { press } from '../../../../kit/buttons';
import { card, readyCard } from '../../../../kit/panels';
import { picture } from '../../../../kit/picture';
import { text, type } from '../../../../kit/text';
import { named } from '../../../../kit/view';

const ATLAS = 'remote/-cup/intro/textures/cup_intro';
const SIZE = [620, 136] as const;

const children = [
  card('achieve_normal_bg', { size: SIZE }),
  readyCard('achieve_reward_bg', { size: SIZE, active: false }),
  node(
    'container',
    { size: SIZE },
    [],
    [
      node('icon', { at: [-248, 2], size: [84, 84] }, [
        part(Sprite, {
          spriteFrame: asset('spriteFrame', atlasFrame(ATLAS, 'achieve_icon_1')),
          atlas: asset('spriteAtlas', ATLAS),
        }),
      ]),
      text('name', '花去体力', { ...type.name, size: 30, align: 'left', at: [-190, 30], width: 300 }, [
        part(i18nLabel),
      ]),
      progressBar('progress_bar', { width: 330, at: [-26, -24], label: '0/60', labelName: 'progress_text' }),
      node(
        'star_icon',
        { at: [220, 6], size: [92, 92] },
        [],
        [
          picture('star', 'res_18', { at: [0, 10], size: [76, 76] }),
          text('star_count', '×5', { ...type.amount, size: 30, at: [0, -34] }),
        ],
      ),
      picture('done', 'check', { at: [220, 2], size: [74, 74], active: false }),
    ],
  ),
  node('click_btn', { size: SIZE }, [press()]),
];

/** An achievement of a cup: what it counts, the progress, and its reward in stars. */
export default node('achieve_cell', { size: SIZE }, [part(NodeHolder, { nodes: named(children) })], children);
