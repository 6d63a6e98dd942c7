import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import type { BaseView } from '#framework/views/BaseView';
import type { Gem } from './GemMaps';

/**
 * The crown above the map. It has a slot for each gem of the map, and shows the gems that the player has freed from the
 * ice.
 */
export class Crown {
  private slots: readonly { readonly gem: Gem; readonly slot: Node }[] = [];

  constructor(private readonly page: BaseView) {}

  /**
   * Shows a slot for each of the `gems`, and the `freedGems` gems in their slots. The first slot is in the middle of
   * the crown.
   */
  show(gems: readonly Gem[], freedGems: readonly Gem[]): void {
    const slots = this.page.getNodeWithName('stones_trough')?.children ?? [];
    for (const slot of slots) slot.active = false;
    this.slots = gems.flatMap((gem, i) => {
      const slot = slots[i];
      return slot ? [{ gem, slot }] : [];
    });
    for (const { gem, slot } of this.slots) {
      slot.active = true;
      this.setPicture(slot, gem.image);
      this.setPicture(slot.children[0], freedGems.includes(gem) ? `s${gem.image}` : undefined);
    }
  }

  slotOf(id: string): Node | undefined {
    return this.slots.find(({ gem }) => gem.id === id)?.slot;
  }

  /** Makes the crown smaller for a moment, because a gem has arrived. */
  playLanding(): void {
    const crown = this.page.getNodeWithName('wangguan');
    if (crown) tween(crown).to(0.03, { scale: 0.9 }).to(0.03, { scale: 1 }).start();
  }

  private setPicture(node: Node | undefined, name: string | undefined): void {
    const sprite = node?.getComponent(Sprite);
    const atlas = this.page.getAssetWithName('texture', SpriteAtlas);
    if (sprite) sprite.spriteFrame = name ? atlas?.getSpriteFrame(name) : undefined;
  }
}
