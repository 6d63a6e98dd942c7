import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { artOf } from '../../../../../kit/art';
import { button, press } from '../../../../../kit/buttons';
import { inline } from '../../../../../kit/picture';
import { numberedReward } from '../../../../../kit/rewards';
import { screen } from '../../../../../kit/view';

const FOLDER = 'remote/-activity/-christmas/monopolyreward';
const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');

const box = (name: string): NodeDraft =>
  node(`spine_${name}`, { at: [0, -110], active: false }, [
    part(Skeleton, { data: asset('spine', `${FOLDER}/spine/${name}`) }),
  ]);

/** The window that shows the reward from a glass ball. */
export default screen(
  'monopoly_reward_view',
  { options: { hideWhenClickMask: false, destroyWhenClose: true }, assets: { atlas: [art.atlas] } },
  [
    box('box'),
    box('gift'),
    art.picture('award', 'award_110'),
    inline('reward_container', 24, { at: [0, 190], active: false }, [
      numberedReward(0, 'res_1', '×8'),
      numberedReward(1, 'res_2', '×3'),
      numberedReward(2, 'gift', '×1'),
    ]),
    node('pass_btn', { size: [1600, 2600] }, [press()]),
    node(
      'open_btn',
      { size: [1600, 2600], active: false },
      [press()],
      [button('open', '打开', { size: 'L', width: 360, at: [0, -360] })],
    ),
  ],
);
