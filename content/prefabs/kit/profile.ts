// A player's profile card, and the cells in which the player chooses avatars, frames and cards.
import { atlasFrame } from '#engine/assets/formats';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { asset, type NodeDraft, type NodeProps, node, part } from '#engine/prefab/builder';
import { color } from '#framework/constants/style';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { press } from './buttons';
import { lookUp } from './cells';
import { avatar } from './people';
import { picture, sprite } from './picture';
import { text, type } from './text';

const AVATAR_SIDE = 130;
export const CARD_SIZE = [492, 180] as const;

/** A border for the selected card or avatar, and a check mark for the one in use. */
const marks = (size: readonly [number, number], corner: readonly [number, number]): readonly NodeDraft[] => [
  node('select_node', { size, active: false }, [sprite('card-ready', { size }, { tint: color.white })]),
  picture('select_icon', 'check', { at: corner, active: false }),
];

/** A cell with an avatar or an avatar frame. A question mark replaces an avatar that the player does not have. */
export const decorateAvatar = (side = 140, place: NodeProps = {}): NodeDraft => {
  const [ring, worn] = marks([160, 160], [52, 52]) as [NodeDraft, NodeDraft];
  const face = avatar('avatar', side);
  const children = [
    ring,
    node('avatar', face.data, [...face.parts, press()], face.children),
    text('wen_hao', '?', { ...type.number, size: 60, color: color.milk4, active: false }),
    worn,
    text('default_prompt', '不戴', { ...type.least, at: [0, -104], active: false }),
  ];
  return node('decorate_avatar', { ...place, size: [AVATAR_SIDE, AVATAR_SIDE] }, [lookUp(children)], children);
};

export interface ProfileCard {
  readonly card?: string;
  readonly name?: string;
}

/** A profile card: the background picture, and the player's avatar, name and level. */
export const decorateCard = (name = 'decorate_card', filled: ProfileCard = {}, place: NodeProps = {}): NodeDraft => {
  const [ring, worn] = marks(
    [CARD_SIZE[0] + 20, CARD_SIZE[1] + 20],
    [CARD_SIZE[0] / 2 - 20, CARD_SIZE[1] / 2 - 18],
  ) as [NodeDraft, NodeDraft];
  const look = { on: 'amount', align: 'left' } as const;
  const prompt = text('default_prompt', '普通名片', { ...type.least, at: [120, -62], active: false });
  const children = [
    ring,
    node('bg', { size: CARD_SIZE, active: !filled.card }, [sprite('card', { size: CARD_SIZE })]),
    node('card', { active: Boolean(filled.card) }, [
      part(Sprite, {
        sizeMode: SpriteSize.Raw,
        ...(filled.card && {
          spriteFrame: asset('spriteFrame', atlasFrame('remote/decorate/user_card/user_card', filled.card)),
        }),
      }),
    ]),
    node(
      'user_info',
      {},
      [],
      [
        decorateAvatar(112, { at: [-166, 0] }),
        text('name', filled.name ?? '糯米的朋友', { ...type.player, ...look, size: 28, at: [-88, 22], width: 190 }),
        text(
          'level',
          '23 级',
          { ...type.name, ...look, size: 24, at: [-88, -24], width: 150 },
          filled.card ? [] : [part(i18nLabel, { i18nKey: 'xinxilan_dengji', i18nParams: ['1'] })],
        ),
      ],
    ),
    worn,
    prompt,
  ];
  // The avatar has nodes with the same names, and `lookUp` keeps only one node for each name. So the card's own nodes
  // must come first.
  const parts = [press(), lookUp([worn, prompt, ...children])];
  return node(name, { ...place, size: CARD_SIZE, touch: CARD_SIZE }, parts, children);
};
