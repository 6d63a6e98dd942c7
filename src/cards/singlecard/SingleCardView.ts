import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Sprite, SpriteSize } from '#engine/components/Sprite';
import { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { ResourceType } from '#framework/ResourceDefine';
import { registerClass } from '#framework/registry';
import { ChildView } from '#framework/views/ChildView';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import type { CardGroupCardsResourceLoader } from '../art/CardResourceLoader';
import { clearPicture, showCardPicture } from '../art/cardPictures';
import { LatePicture } from '../art/LatePicture';
import { CardSingleMoonGetStarCount, CardType } from '../CardDefine';
import type { CardData } from '../records/CardData';

const NAMES: Readonly<Record<CardType, number>> = {
  [CardType.NORMAL]: 0xa08b79,
  [CardType.SILVER]: 0x5196a3,
  [CardType.GOLD]: 0xa85c01,
};

/** One seen card wherever the game shows one outside of the albums, on a copy of `CardHelper.loadSingleCardPrefab`. */
@registerClass('SingleCardView')
export class SingleCardView extends ChildView<'remote/-card/singlecard/single_card_view'> {
  protected card: CardData | undefined;
  private showsTags = true;
  private moons: readonly Sprite[] = [];

  override onInit(): void {
    const container = this.getNodeWithName('moon_container');
    this.moons = container?.children.flatMap((node) => node.getComponent(Sprite) ?? []) ?? [];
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
    this.setupMoonList();
    if (!card) {
      this.hide();
      return;
    }
    this.show();
    this.dress('card_bg', `card_bg_${card.cardType}`);
    this.dress('card_bottom', `card_bottom_${card.matchType}_${card.bottomColor}`);
    this.dress('card_bottom_cover', `card_bottom_cover_${card.matchType}`);
    this.setNodeActive('card_bottom_cover', card.isGoldCard());
    this.setNodeActive('tag_match', card.isMatchCard());
    this.updateTagsVisible();
    this.setText('count', card.count);
    this.setText('index', card.displayInfo);
    const name = this.getComponentWithName('name', i18nLabel);
    if (name) name.string = card.name;
    const label = this.getComponentWithName('name', Label);
    if (label) label.color = NAMES[card.cardType];
  }

  updateTagsVisible(): void {
    const { card, showsTags } = this;
    this.setNodeActive('new_tag', showsTags && card?.isUnlocked() === true && card.count <= 1);
    this.showCount(showsTags && card?.isRewarded() === true);
  }

  /** One pip for each level. */
  setupMoonList(): void {
    const level = this.card?.level ?? 0;
    const container = this.getNodeWithName('moon_container');
    while (container && this.moons.length < level) this.moons = [...this.moons, newMoon(container)];
    for (const [i, moon] of this.moons.entries()) {
      moon.node.active = i < level;
      moon.spriteFrame = this.frame('moon_real');
    }
  }

  /** For good. */
  doNotShowTags(): void {
    this.showsTags = false;
    this.updateTagsVisible();
  }

  hideInfoForMergeRecord(): void {
    this.setNodeActive('new_tag', false);
    this.setNodeActive('tag_count', false);
    this.setText('count', '');
  }

  /** Stars fly from the pips, for the eye only. */
  showGetStarAnim(): void {
    const addValue = CardSingleMoonGetStarCount * (this.card?.level ?? 0);
    for (const { node } of this.moons.filter((moon) => moon.node.active)) {
      const flight = { resourceType: ResourceType.Star, addValue, fake: true, animationPoint: node.worldPosition };
      Entry.getController('StatusBarViewController')?.showResAnimation(flight, undefined, false);
    }
  }

  /** From pictures that the caller holds. */
  async updateCardIcon(loader: CardGroupCardsResourceLoader | undefined): Promise<void> {
    const { card, icon } = this;
    if (card && icon && loader) await LatePicture.of(icon).show(loader.atlas, loader.frameOf(card.id));
  }

  async updateCardIconBySelf(): Promise<void> {
    if (this.card) await showCardPicture(this.icon, this.card);
  }

  clear(): void {
    clearPicture(this.icon);
  }

  private get icon(): Sprite | undefined {
    return this.getComponentWithName('icon', Sprite);
  }

  private frame(name: string) {
    return this.getAssetWithName('card_content', SpriteAtlas)?.getSpriteFrame(name);
  }

  private dress(name: 'card_bg' | 'card_bottom' | 'card_bottom_cover', frame: string): void {
    const sprite = this.getComponentWithName(name, Sprite);
    if (sprite) sprite.spriteFrame = this.frame(frame);
  }

  private showCount(isShown: boolean): void {
    this.setNodeActive('tag_count', isShown);
    this.setNodeActive('count', isShown);
  }
}

function newMoon(container: Node): Sprite {
  const node = new Node('moon');
  container.addChild(node);
  const moon = node.addComponent(Sprite);
  moon.sizeMode = SpriteSize.Raw;
  return moon;
}
