/*
 * Draws one card into a bound node tree: background, rarity, stars, name, tags and picture.
 * Callers bind a node first, then call setData, which stores the card and redraws all but the
 * picture. The picture arrives asynchronously and needs its own call to updateCardIcon or
 * updateCardIconBySelf after setData. One view can show many cards in turn, so updateView also
 * resets what an earlier card left behind.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import { registerClass } from '#framework/classes/registry';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CardGroupCardsResourceLoader } from '../art/CardResourceLoader';
import { clearPicture, showCardPicture } from '../art/cardPictures';
import { LatePicture } from '../art/LatePicture';
import { CardSingleMoonGetStarCount } from '../CardDefine';
import type { CardData } from '../records/CardData';
import { Moons } from './Moons';
import { cardNameColor } from './nameColors';

/** A complete card for any window. Its node has the structure of the prefab from `CardHelper.loadSingleCardPrefab`. */
@registerClass('SingleCardView')
export class SingleCardView extends ChildView<'remote/-card/singlecard/single_card_view'> {
  protected card: CardData | undefined;
  private showsTags = true;
  private moons: Moons | undefined;

  override onInit(): void {
    const container = this.getNodeWithName('moon_container');
    if (container) this.moons = new Moons(container);
  }

  override onDestroy(): void {
    this.clear();
  }

  setData(card: CardData | undefined): void {
    this.card = card;
    this.updateView();
  }

  updateView(): void {
    const { card } = this;
    // Runs before the check for a missing card, so that a view without a card drops its stars too:
    // the level then counts as 0.
    this.setupMoonList();
    if (!card) {
      this.hide();
      return;
    }
    this.show();
    this.setFrame('card_bg', `card_bg_${card.cardType}`);
    this.setFrame('card_bottom', `card_bottom_${card.matchType}_${card.bottomColor}`);
    this.setFrame('card_bottom_cover', `card_bottom_cover_${card.matchType}`);
    this.setNodeActive('card_bottom_cover', card.isGoldCard());
    this.setNodeActive('tag_match', card.isMatchCard());
    this.updateTagsVisible();
    this.setText('count', card.count);
    this.setText('index', card.displayInfo);
    // The node "name" carries two components: i18nLabel receives the text, Label receives the
    // colour.
    const name = this.getComponentWithName('name', i18nLabel);
    if (name) name.string = card.name;
    const label = this.getComponentWithName('name', Label);
    if (label) label.color = cardNameColor[card.cardType];
  }

  updateTagsVisible(): void {
    const { card, showsTags } = this;
    // A first copy that is unlocked but not yet rewarded gets the "new" tag; a second copy removes
    // it. Comparing with true turns a missing card into false.
    this.setNodeActive('new_tag', showsTags && card?.isUnlocked() === true && card.count <= 1);
    this.showCount(showsTags && card?.isRewarded() === true);
  }

  /** Shows one star for each level of the card. */
  setupMoonList(): void {
    this.moons?.show(this.card?.level ?? 0, this.frame('moon_real'));
  }

  /** Hides the "new" tag and the number of copies. They stay hidden if this view shows another card later. */
  doNotShowTags(): void {
    // Must be set before the update below, which reads it. Nothing in this class sets it back to
    // true.
    this.showsTags = false;
    this.updateTagsVisible();
  }

  /**
   * Hides the tags only for the current drawing. The next updateView can bring them back, so call
   * this after setData.
   */
  hideInfoForMergeRecord(): void {
    this.setNodeActive('new_tag', false);
    this.setNodeActive('tag_count', false);
    this.setText('count', '');
  }

  /** Animates stars from the card to the status bar. The player does not get any stars. */
  showGetStarAnim(): void {
    const addValue = CardSingleMoonGetStarCount * (this.card?.level ?? 0);
    // Only active stars fly. Nodes left over from a card with a higher level stay in the container
    // but are skipped.
    for (const node of this.moons?.visibleStars ?? []) {
      const animation = { resourceType: ResourceType.Star, addValue, fake: true, animationPoint: node.worldPosition };
      Entry.getController('StatusBarViewController')?.showResAnimation(animation, undefined, false);
    }
  }

  /** Shows the picture of the card. `loader` must belong to the card's group. */
  async updateCardIcon(loader: CardGroupCardsResourceLoader | undefined): Promise<void> {
    const { card, icon } = this;
    if (card && icon && loader) await LatePicture.of(icon).show(loader.atlas, loader.frameOf(card.id));
  }

  async updateCardIconBySelf(): Promise<void> {
    if (this.card) await showCardPicture(this.icon, this.card);
  }

  /**
   * Releases the picture but keeps the view usable, so a window can call it on closing and show
   * another card later.
   */
  clear(): void {
    clearPicture(this.icon);
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }

  private frame(name: string) {
    // Without the atlas this gives undefined, and setFrame still assigns it, so the frame of the
    // previous card does not remain.
    return this.getAssetWithName('card_content', SpriteAtlas)?.getSpriteFrame(name);
  }

  private setFrame(name: 'card_bg' | 'card_bottom' | 'card_bottom_cover', frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.frame(frame);
  }

  private showCount(isShown: boolean): void {
    this.setNodeActive('tag_count', isShown);
    this.setNodeActive('count', isShown);
  }
}
