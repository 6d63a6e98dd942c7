import { Sprite } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { button } from '../../../kit/buttons';
import { prefabsOf } from '../../../kit/cardScreens';
import { confetti } from '../../../kit/clips';
import { ribbon } from '../../../kit/panels';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';
import { CARD_PARTS } from './parts';

/** The window that shows one to three purchased cards. */
export const boughtParts = (cards: readonly NodeDraft[] = []): readonly NodeDraft[] => [
  node('rays', { at: [0, 40], size: [1500, 1500] }, [
    part(Sprite, { spriteFrame: asset('spriteFrame', 'gameassets/common-5/rays/spriteFrame') }),
  ]),
  confetti('confetti', { at: [0, 40] }),
  ribbon('title', '新卡片到家', { at: [0, 330], width: 480 }),
  node('cards', { at: [0, 40], size: [702, 326] }, [], cards),
  text('words', '都放进卡册里啦', { ...type.dim, size: 28, at: [0, -170] }),
  button('get_btn', '收下', { size: 'L', width: 360, at: [0, -290] }),
];

export default screen(
  'buy_card_view',
  {
    options: { viewAnimation: ViewAnimation.Pop, hideWhenClickMask: false },
    assets: { prefabs: [...prefabsOf('remote/-card/market', ['layout_node']), ...CARD_PARTS] },
  },
  boughtParts(),
);
