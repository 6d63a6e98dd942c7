/*
 * Draws one garden as a card that can be tapped, marked as selected and flipped over to another
 * garden. Both updateView and playFlipAnim end in the same update, which stores the garden number
 * in subGroup, so an onClick handler can read it from the card it receives. Taps are ignored while
 * a flip runs, because the garden changes halfway through.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import { tween } from '#engine/Tween';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { EnActivityRankLevelGroup as Tier } from '#schema/pb';

const HALF_FLIP_SECONDS = 0.5;
/** The tier for the highest player levels has the number 0, and picture 3. */
const pictureOfTier = (tier: Tier): string => `rank_grpuptext0${tier || 3}`;

/** A card with one garden: its picture and a text. */
export class PassRankGroupCard extends ChildView {
  subGroup = 0;
  onClick: ((card: PassRankGroupCard) => void) | undefined;
  private isFlipping = false;

  constructor(
    page: BaseView,
    private readonly textPrefix: string,
  ) {
    super(page);
  }

  override onInit(): void {
    this.addClickEventListenerByName('btn', () => {
      if (!this.isFlipping) this.onClick?.(this);
    });
  }

  updateView(tier: Tier, subGroup: number): void {
    this.subGroup = subGroup;
    const garden = String(subGroup).padStart(2, '0');
    this.setPicture('title', pictureOfTier(tier));
    this.setPicture('sign', `sign_${garden}`);
    this.setText('name', i18nManager.getLabel(`${this.textPrefix}_${garden}`));
  }

  setSelected(isSelected: boolean): void {
    this.setNodeActive('rank_select', isSelected);
    this.setNodeActive('check', isSelected);
  }

  /** Flips the card, which then shows another garden. */
  async playFlipAnim(tier: Tier, subGroup: number): Promise<void> {
    const face = this.getNodeWithName('animNode');
    if (!face) return this.updateView(tier, subGroup);
    // The second half of the flip returns to this width, so a card whose scale is not 1 keeps its
    // size.
    const { scaleX } = face;
    // Has to be read before setSelected(false), which switches "check" off. The mark is put back
    // after the flip.
    const isSelected = this.getNodeWithName('check')?.active ?? false;
    this.isFlipping = true;
    // Hides the frame of the selected card, because the frame does not flip.
    this.setSelected(false);
    await tween(face).to(HALF_FLIP_SECONDS, { scaleX: 0 }, { easing: 'sineOut' }).finished();
    // At scale 0 nothing of the card can be seen, so the garden changes unnoticed. The card may
    // have been destroyed during the wait, so this is tested again after each half.
    if (this.isValid()) this.updateView(tier, subGroup);
    await tween(face).to(HALF_FLIP_SECONDS, { scaleX }, { easing: 'sineIn' }).finished();
    this.isFlipping = false;
    if (this.isValid()) this.setSelected(isSelected);
  }

  hideClickBtn(): void {
    this.setNodeActive('btn', false);
  }

  private setPicture(name: string, frame: string): void {
    // If the atlas or the frame is missing, the sprite keeps its former picture.
    const picture = this.assetHolder?.getAssetWithName('groupSelectAtlas', SpriteAtlas)?.getSpriteFrame(frame);
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite && picture) sprite.spriteFrame = picture;
  }
}
