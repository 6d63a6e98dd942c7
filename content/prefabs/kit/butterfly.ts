// A butterfly made of three pictures, so that the wings can move separately.
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { type NodeDraft, node, part } from '#engine/prefab/builder';
import type { AssetRef } from '#engine/prefab/PrefabData';

const WING_SIZE = [54, 80] as const;
const BODY_SIZE = [40, 66] as const;
/** Distance from the inner edge of a wing to the wing's hinge, as a share of the wing's width. */
const HINGE_OVERLAP = 4 / 54;

export const WINGS = {
  plain: ['butterfly/CBL', 'butterfly/HD', 'butterfly/CBR'],
  colourful: ['butterfly/CSCBL', 'butterfly/CSHD', 'butterfly/CSCBR'],
} as const;
type Piece = (typeof WINGS)[keyof typeof WINGS][number];

/** Returns the nodes "left", "right" and "center". `frame` returns a picture by its name. */
export function butterflyParts(
  frame: (piece: Piece) => AssetRef,
): readonly [left: NodeDraft, right: NodeDraft, center: NodeDraft] {
  const shown = (piece: Piece) => part(Sprite, { sizeMode: SpriteSize.Custom, spriteFrame: frame(piece) });
  const [left, center, right] = WINGS.plain;
  return [
    node('left', { size: WING_SIZE, anchor: [1 - HINGE_OVERLAP, 0.5] }, [shown(left)]),
    node('right', { size: WING_SIZE, anchor: [HINGE_OVERLAP, 0.5] }, [shown(right)]),
    node('center', { size: BODY_SIZE, at: [0, 9] }, [shown(center)]),
  ];
}
