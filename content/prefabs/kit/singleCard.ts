import { type NodeDraft, type NodeProps, node } from '#engine/prefab/builder';
import { CARD_CONTENT, type CardLook, cardPieces, template } from './cards';

/** The front of a card. `behind` are additional nodes behind it. */
export function singleCard(
  name: string,
  look: CardLook = {},
  place: NodeProps = {},
  behind: readonly NodeDraft[] = [],
): NodeDraft {
  const made = template(
    name,
    [202, 294],
    [
      ...behind,
      ...cardPieces.ground(look, { bg: 'card_bg', bottom: 'card_bottom', cover: 'card_bottom_cover' }),
      cardPieces.icon(look),
      cardPieces.pips(look),
      cardPieces.season(look, 'tag_match'),
      cardPieces.fresh(look),
      cardPieces.countGround(look),
      cardPieces.name(look),
      cardPieces.index(look),
      cardPieces.count(look),
    ],
    [CARD_CONTENT],
  );
  return node(name, { ...place, size: [202, 294] }, made.parts, made.children);
}
