// A butterfly whose wings hang on its body, so that code can beat them.
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';

/** In design units of its drawing; the middle of the body is its origin. */
const WING = [54, 80] as const;
const BODY = [40, 66] as const;
/** How far a wing's picture reaches over its hinge. */
const OVER = 4 / 54;

export const WINGS = {
  plain: ['butterfly/CBL', 'butterfly/HD', 'butterfly/CBR'],
  colourful: ['butterfly/CSCBL', 'butterfly/CSHD', 'butterfly/CSCBR'],
} as const;
type Piece = (typeof WINGS)[keyof typeof WINGS][number];

/** "left", "right" and "center"; `frame` finds the pieces on the sheet of their screen. */
export function butterflyParts(
  frame: (piece: Piece) => AssetRef,
): readonly [left: NodeDraft, right: NodeDraft, center: NodeDraft] {
  const shown = (piece: Piece) => part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: frame(piece) });
  const [left, center, right] = WINGS.plain;
  return [
    node('left', { size: WING, anchor: [1 - OVER, 0.5] }, [shown(left)]),
    node('right', { size: WING, anchor: [OVER, 0.5] }, [shown(right)]),
    node('center', { size: BODY, at: [0, 9] }, [shown(center)]),
  ];
}
