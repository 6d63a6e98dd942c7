import { atlasFrame } from '#engine/assets/formats';
import { Skeleton } from '#engine/components/Skeleton';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { ViewAnimation } from '#framework/constants/FrameworkDefine';
import { button } from '../../../../../kit/buttons';
import { confetti } from '../../../../../kit/clips';
import { screen } from '../../../../../kit/view';

const FOLDER = 'remote/-card/divination/main';
/**
 * Returns the title for the result: `receive01` for an ordinary card, `receive02` for the card that the player wished
 * for.
 */
const title = (name: 'receive01' | 'receive02') => asset('spriteFrame', atlasFrame(`${FOLDER}/card_common`, name));

export const wishResult = (granted = false, card: readonly NodeDraft[] = []): readonly NodeDraft[] => [
  node('glow', { at: [0, 20], scale: granted ? 2.2 : 2 }, [
    part(Skeleton, {
      data: asset('spine', `${FOLDER}/spine/glow`),
      defaultAnimation: 'animation',
      ...(granted && { color: 0xffe211 }),
    }),
  ]),
  confetti('confetti', { at: [0, 20] }),
  node('title', { at: [0, 398] }, [
    part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: title(granted ? 'receive02' : 'receive01') }),
  ]),
  node('card', { at: [0, 20], scale: 1.7 }, [], card),
  button('btn', '收下', { size: 'L', width: 360, at: [0, -400] }),
];

export default screen(
  'card_divination_reward_view',
  {
    options: { viewAnimation: ViewAnimation.Pop, hideWhenClickMask: false },
    assets: { sprites: [title('receive01'), title('receive02')] },
  },
  wishResult(),
);
