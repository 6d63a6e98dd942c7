/*
 * Switches the stars and tags of a card between the look for its back and the one for its front. A
 * new card gets its tag and bubble in `updateNormalView`, halfway through the flip. When its
 * energy is claimed, `onReward` fades both out and then lets the number of copies appear.
 */
import { SpriteAtlas } from '#engine/assets/assets';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { Moons } from '../../singlecard/Moons';
import { stopMoving } from '../list/LayerView';
import { shakeForever, shakeRepeatedly } from '../list/shake';
import { fadeAway, showsCount } from './newCardNodes';
import { ScrollCardBaseView } from './ScrollCardBaseView';

/** Stars and tags of a card. New cards also have a bubble with an energy icon. */
@registerClass('ScrollCardTopView')
export class ScrollCardTopView extends ScrollCardBaseView<'remote/-card/groupdetail/prefab/card_top'> {
  private moons: Moons | undefined;

  override onInit(): void {
    const container = this.getNodeWithName('moon_container');
    if (container) this.moons = new Moons(container);
    shakeForever(this.getNodeWithName('bubble'));
  }

  override updateLockView(): void {
    for (const name of ['new_tag', 'bubble', 'match_tag', 'tag_count'] as const) this.setNodeActive(name, false);
    this.showMoons(`moon_${this.matchType}_${this.cardType}`, 100);
  }

  override updateNormalView(): void {
    const { item: card } = this;
    if (!card) return;
    // Separates new cards from claimed ones, because both end up here. `showsCount` needs a
    // claimed card, so a new card with three copies shows no count yet.
    const isNew = card.isUnlocked();
    this.setNodeActive('new_tag', isNew);
    this.setNodeActive('bubble', isNew);
    if (isNew) shakeRepeatedly(this.getNodeWithName('new_tag'));
    this.setNodeActive('match_tag', card.isMatchCard());
    this.setNodeActive('tag_count', showsCount(card));
    this.showMoons('moon_real', 127);
  }

  override async onReward(): Promise<void> {
    const { newCardNodes } = this;
    // Each fade takes about 0.4 seconds. A node that is already hidden resolves at once.
    await Promise.all(newCardNodes.map(fadeAway));
    if (!this.isValid()) return;
    // `fadeAway` stopped the shaking from `onInit`. The next new card in this reused part needs it
    // again, whereas 'new_tag' gets its own in `updateNormalView`.
    shakeForever(this.getNodeWithName('bubble'));
    // Reads the card after the wait, because the part may show another one by now.
    if (this.item) this.setNodeActive('tag_count', showsCount(this.item));
  }

  override onDestroy(): void {
    super.onDestroy();
    stopMoving(...this.newCardNodes);
  }

  private get newCardNodes(): readonly (Node | undefined)[] {
    return [this.getNodeWithName('new_tag'), this.getNodeWithName('bubble')];
  }

  private showMoons(frame: string, y: number): void {
    const atlas = this.getAssetWithName('card_content', SpriteAtlas);
    this.moons?.show(this.item?.level ?? 0, atlas?.getSpriteFrame(frame));
    const container = this.getNodeWithName('moon_container');
    if (container) container.y = y;
  }
}
