// The weekly pack: a picture or an animation, the contents and the price.

import { atlasFrame, SPRITE_FRAME_SUFFIX } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { snowVfx } from '#framework/widgets/snowVfx';
import { priceButton } from '../../../../kit/buttons';
import { lookUp } from '../../../../kit/cells';
import { chip } from '../../../../kit/marks';
import { type Frame, icon, inline, picture } from '../../../../kit/picture';
import { within } from '../../../../kit/place';
import { rewardCell } from '../../../../kit/rewards';
import { oldPrice, stage } from '../../../../kit/store';
import { text, type } from '../../../../kit/text';
import { dialog } from '../../../../kit/view';

const HEIGHT = 922;
const at = within(630, HEIGHT);
const PETALS = 'remote/-views/-limitgift/prefab/textures';
const BIKE = `remote/-views/-limitgift/-bg/weekbike/weekbike${SPRITE_FRAME_SUFFIX}`;

const rays = node('rays', { at: [0, 190], size: [1400, 1400] }, [
  part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
]);

/** A reward in the pack: its picture and its amount. */
export const cell = (shown: Frame | undefined, amount: string): NodeDraft => {
  const made = rewardCell('reward_item', { amount, size: [160, 168] });
  const children = [
    icon('icon', 104, { at: [0, 16] }, shown),
    text('count', amount, { ...type.amount, at: [0, -44], active: Boolean(amount) }),
  ];
  return node('reward_item', made.data, [...made.parts, lookUp(children)], children);
};

/** If `shown` is true, the window contains an example picture. In the game, code sets the picture. */
export const view = (name: string, shown: boolean, goods: readonly NodeDraft[] = []): NodeDraft =>
  dialog(
    name,
    {
      title: '本周礼物',
      height: HEIGHT,
      behind: [rays],
      options: { showMask: true, destroyWhenClose: true },
      assets: {
        prefabs: [asset('prefab', 'remote/-views/-limitgift/prefab/reward_item')],
        atlas: [asset('spriteAtlas', PETALS)],
      },
    },
    [
      stage('stage', 'stage_blue', { size: [534, 392], at: at(315, 292) }, [
        picture('shine', 'glow', { size: [600, 420], at: [0, -10] }),
      ]),
      node('bg_spine', { at: at(315, 300), active: false }, [part(Skeleton)]),
      node('bg_img', { at: at(315, 290), size: [408, 372], active: shown }, [
        part(Sprite, shown ? { spriteFrame: asset('spriteFrame', BIKE) } : {}),
      ]),
      node('flower', { at: at(315, 110), size: [500, 40], active: shown }, [
        part(snowVfx, {
          spriteFrames: shown
            ? (['petal_1', 'petal_2', 'petal_3'] as const).map((petal) =>
                asset('spriteFrame', atlasFrame(PETALS, petal)),
              )
            : [],
        }),
      ]),
      node(
        'count_down',
        { at: at(315, 490) },
        [],
        [chip('count_ground', '2天', { width: 190, height: 46, icon: 'clock', labelName: 'count_time' })],
      ),
      inline('reward_layout', 24, { at: at(315, 614) }, goods),
      inline('worth', 12, { at: at(315, 728) }, [
        text('worth_label', '单买要', { ...type.body, size: 26 }),
        oldPrice('￥10', {}, 30),
      ]),
      priceButton('buy_btn', '￥6', { size: 'L', width: 360, labelName: 'price', at: at(315, 808) }),
    ],
  );

export default { limit_gift_view: view('limit_gift_view', false), reward_item: cell(undefined, '×1') };
