import { Layout, LayoutType, ResizeMode } from '#engine/components/Layout';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { closeButton, priceButton } from '../../../kit/buttons';
import { cardArt, prefabsOf } from '../../../kit/cardScreens';
import { tag } from '../../../kit/marks';
import { offer, panel, ribbon } from '../../../kit/panels';
import { picture } from '../../../kit/picture';
import { crossedOut } from '../../../kit/store';
import { screen } from '../../../kit/view';

const PAPER_SIZE = [630, 880] as const;
const CHEST = 'remote/reward/spine/Boxkapai04';

/** The window that sells a pack with card boxes. */
export const giftParts = (rewards: readonly NodeDraft[] = []): readonly NodeDraft[] => [
  node('rays', { at: [0, 120], size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]),
  node(
    'container',
    { size: PAPER_SIZE },
    [],
    [
      panel('panel', { size: PAPER_SIZE }),
      offer('stage', { at: [0, 148], size: [534, 440] }, [
        picture('squares', 'gingham-white', { size: [512, 408], at: [0, 4] }, { tiled: true }),
        cardArt.picture('light', 'halo', { size: [460, 460], at: [0, 0] }),
      ]),
      node('chest', { at: [0, 10], scale: 0.9 }, [part(Skeleton, { data: asset('spine', CHEST) })]),
      ribbon('title', '惊喜卡片盒', { at: [0, PAPER_SIZE[1] / 2 + 5] }),
      node(
        'reward$Layout',
        { at: [0, -160], scale: 0.85 },
        [part(Layout, { type: LayoutType.Horizontal, resizeMode: ResizeMode.Container, spacingX: 16 })],
        rewards,
      ),
      priceButton('buy_btn$Button', '￥12', { size: 'L', width: 380, labelName: 'price$Label', at: [0, -322] }),
      crossedOut('org_price$Label', '￥18', { size: 28, at: [232, -316] }),
      tag('best', '超值', { width: 100, at: [164, -268] }),
      closeButton({ at: [289, PAPER_SIZE[1] / 2 - 23] }, 'btn_close$Button'),
    ],
  ),
];
export default screen(
  'card_gift_view',
  {
    reference: 'CardGiftView',
    options: { viewAnimation: ViewAnimation.Pop },
    assets: { prefabs: prefabsOf('remote/-card/gift', ['reward_item']) },
  },
  giftParts(),
);
