import { Skeleton } from '#engine/components/Skeleton';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { artOf } from '../../../../../kit/art';
import { button, press } from '../../../../../kit/buttons';
import { inline } from '../../../../../kit/picture';
import { within } from '../../../../../kit/place';
import { numberedReward } from '../../../../../kit/rewards';
import { text, type } from '../../../../../kit/text';
import { dialog } from '../../../../../kit/view';

const art = artOf('remote/-activity/-christmas/monopoly/textures/trip');
const yard = artOf('remote/-activity/-christmas/monopoly/textures/finish');
const guest = (name: string, file: string, plays: string, place: NodeProps): NodeDraft =>
  node(name, place, [
    part(Skeleton, {
      data: asset('spine', `remote/-activity/-christmas/monopoly/spine/${file}`),
      defaultAnimation: plays,
    }),
  ]);
const HEIGHT = 764;
const at = within(630, HEIGHT);
const foot = at(315, HEIGHT - 92);

/** An animation of paper ribbons behind the window. */
const ribbons = node('ribbons', { at: [0, 0] }, [
  part(Skeleton, {
    data: asset('spine', 'gameassets/-views/uplevel/spine/ribbon'),
    defaultAnimation: 'an',
    loop: false,
  }),
]);

/** The window at the end of a match: the player's place, and the reward for it. */
export default dialog(
  'christmas_reward_view',
  {
    title: '到达终点',
    height: HEIGHT,
    options: { hideWhenClickMask: false, destroyWhenClose: true },
    assets: { atlas: [art.atlas] },
    behind: [ribbons],
  },
  [
    yard.picture('stage', 'finish', { at: at(315, 226) }, [
      guest('bear', 'santa', 'idle2', { at: [-166, -108], scale: 1.05 }),
      guest('elk', 'elk', 'idle1', { at: [166, -108], scale: [-1.2, 1.2] }),
      art.picture('cup', 'cup_1', { at: [0, -2], scale: 1.8 }),
      art.picture('medal', 'rank_1', { at: [62, -70], scale: 1.7 }),
    ]),
    inline('place', 8, { at: at(315, 396) }, [
      text('words', '第', type.heading),
      text('rank', '1', { ...type.number, size: 48, color: color.gold9 }),
      text('words_2', '名的礼物', type.heading),
    ]),
    inline('gifts', 24, { at: at(315, 510) }, [
      numberedReward(0, 'res_1', '×40', { size: [150, 164] }),
      numberedReward(1, 'res_2', '×6', { size: [150, 164] }),
      numberedReward(2, 'gift', '×1', { size: [150, 164] }),
    ]),
    node('nowNode', { at: foot }, [], [button('get', '领取', { size: 'L', width: 360 })]),
    node(
      'nextNode',
      { at: foot, active: false },
      [],
      [
        button('goto', '再走一程', { size: 'L', width: 360 }),
        button('over_btn', '好的', { size: 'L', width: 360, active: false }),
      ],
    ),
    // A tap anywhere claims the reward.
    node('all_mask', { size: [1600, 2600] }, [press()]),
  ],
);
