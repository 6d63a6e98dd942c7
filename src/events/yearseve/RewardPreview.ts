/*
 * Updates the preview whenever it is given a selection. One reward cell is created up front and
 * refilled each time. An empty selection shows the hint, a full group shows the dragon, and other
 * selections show the first gift, if there is one.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { instantiate } from '#engine/prefab/instantiate';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { YearsEveReward } from './YearsEveReward';
import { giftsFor, groupOf, isFull } from './zodiacGroups';

/** Shows the first reward for the selected signs, or the dragon if all 12 signs are selected. */
export class RewardPreview {
  private readonly gift: YearsEveReward | undefined;

  constructor(private readonly page: BaseView) {
    const [template, place] = [page.getPrefabWithName('reward'), page.getNodeWithName('rewards')];
    // Without the prefab or its place, `gift` stays undefined. `show` then still updates the hint
    // and the dragon.
    if (!template || !place) return;
    this.gift = new YearsEveReward(page);
    this.gift.bindNode(instantiate(template));
    place.addChild(this.gift.boundNode);
  }

  show(signs: readonly string[]): void {
    const group = groupOf(signs);
    const isWhole = group !== undefined && isFull(group);
    const [gift] = signs.length && !isWhole ? giftsFor(signs) : [];
    this.page.setNodeActive('choose_hint', !signs.length);
    this.page.setNodeActive('offered', !isWhole);
    this.gift?.boundNode && this.page.setNodeActive(this.gift.boundNode, gift !== undefined);
    if (gift) this.gift?.upData(gift);
    this.showDragon(isWhole);
  }

  private showDragon(shown: boolean): void {
    const node = this.page.getNodeWithName('dragon');
    // Stops here if nothing changes. Otherwise, repeated calls with a full group would restart the
    // sound and the animation.
    if (!node || node.active === shown) return;
    node.active = shown;
    if (!shown) return;
    playSound(AudioPath.DRAGONLIGHT);
    void node.getComponent(Skeleton)?.playInto('gatheringfull', 'idle');
  }
}
