/*
 * Swaps the picture of a sprite for the one its atlas holds for the current variant.
 * `interpolator` turns the variant type into a frame name, and `onRefresh` looks this name up. The
 * sprite is registered with `VariantManager` from load until destruction.
 */
import type { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { component, stored } from '#engine/metadata';
import { VariantManager, type VariantObject, VariantType } from '../assets/VariantManager';
import { Entry } from '../Entry';
import { Logger } from '../host/Logger';

/** A sprite that shows the current variant of a picture. See `VariantManager`. */
@component('VariantSprite', { single: true })
export class VariantSprite extends Sprite implements VariantObject {
  @stored variantType = VariantType.NONE;
  interpolator: ((type: VariantType) => string) | undefined;

  /** Shows `frame`, unless the atlas has a picture for the current variant. */
  set variantFrame(frame: SpriteFrame | undefined) {
    // Set first, so that it remains visible if `onRefresh` finds no variant.
    this.spriteFrame = frame;
    this.onRefresh();
  }

  override onLoad(): void {
    Entry.getManager(VariantManager)?.registerVariantObject(this, this.variantType);
  }

  override start(): void {
    if (!this.atlas) Logger.warn('Variant sprite must has spriteAtlas set.');
    this.onRefresh();
  }

  override onDestroy(): void {
    Entry.getManager(VariantManager)?.unregisterVariantObject(this, this.variantType);
  }

  onRefresh(): void {
    // Undefined without an interpolator or an atlas, and then the present picture stays.
    const frame = this.interpolator && this.atlas?.getSpriteFrame(this.interpolator(this.variantType));
    if (frame) this.spriteFrame = frame;
  }
}
