// A large card, with a button to send a spare one to a friend.
import { atlasFrame } from '#engine/assets/formats';
import { Opacity } from '#engine/components/Opacity';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, node, part } from '#engine/prefab/builder';
import { color, dimOpacity } from '#framework/constants/style';
import { button, press } from '../../../kit/buttons';
import { CARD_BACK, CARD_CONTENT, type CardLook } from '../../../kit/cards';
import { speech } from '../../../kit/marks';
import { sprite } from '../../../kit/picture';
import { singleCard } from '../../../kit/singleCard';
import { text, type } from '../../../kit/text';
import { screen } from '../../../kit/view';

const FULL_SCREEN = { size: [2400, 3200] } as const;
const CARD_SCALE = 1.9;

export interface GiveLook {
  readonly card?: CardLook;
  /** True if the player has not collected the card yet. */
  readonly hidden?: boolean;
}

/** A spare copy behind the card. There is one picture for each of three rarities. */
const spares = [0, 1, 2].map((kind) => {
  const frame = asset('spriteFrame', atlasFrame(CARD_CONTENT, `card_bg_${kind}`));
  return (shown: boolean) =>
    node(`card_bg_incline${kind + 1}`, { at: [6, 2], angle: -6, active: shown }, [
      part(Sprite, { sizeMode: SpriteSize.Raw, spriteFrame: frame }),
    ]);
});

export const giveParts = ({ card = {}, hidden = false }: GiveLook = {}): readonly NodeDraft[] => {
  const spare = !hidden && (card.count ?? 1) > 1;
  const kind = (card.level ?? 1) > 4 ? 2 : (card.level ?? 1) > 2 ? 1 : 0;
  return [
    node('mask', FULL_SCREEN, [
      sprite('white', FULL_SCREEN, { tint: color.dim }),
      part(Opacity, { opacity: dimOpacity.popup }),
      press(),
    ]),
    node(
      'layout',
      { at: [0, 20] },
      [],
      [
        node(
          'cards',
          { at: [0, 90] },
          [],
          [
            singleCard(
              'single_card_view',
              card,
              { scale: CARD_SCALE, active: !hidden },
              spares.map((made, i) => made(spare && i === kind)),
            ),
            node('card_back', { scale: CARD_SCALE, active: hidden }, [
              part(Sprite, {
                sizeMode: SpriteSize.Raw,
                spriteFrame: asset('spriteFrame', atlasFrame(CARD_BACK, 'card_back_2_0')),
              }),
            ]),
          ],
        ),
        speech('unlock_bg', '还没遇见它，多开开卡包吧', { width: 440, at: [0, -280], active: hidden }),
        text('tips_label', '有多的，可以送一张给朋友', { ...type.dim, size: 28, at: [0, -256], active: spare }),
        button('give_btn', '送朋友', {
          size: 'L',
          width: 360,
          icon: 'gift',
          labelName: 'give_text',
          at: [0, -360],
          active: spare,
        }),
      ],
    ),
  ];
};

export default screen(
  'give_card_view',
  {
    options: { showMask: false, hideWhenClickMask: false },
    assets: { atlas: [CARD_CONTENT, CARD_BACK].map((path) => asset('spriteAtlas', path)) },
  },
  giveParts(),
);
