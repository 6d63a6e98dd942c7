/*
 * Adds the costumed cat to the shared ranking page and, after each base update, decides which of
 * two notices is visible.
 */
import { BaseRankView } from '#rank/BaseRankView';
import { EnRankType } from '#schema/pb';
import { CostumedCat } from './CostumedCat';

/** Ranking page of the hungry cat event. Also shows the cat. */
export abstract class CatRankView extends BaseRankView {
  override onInit(): void {
    super.onInit();
    CostumedCat.createFor(this);
  }

  protected override updateContent(isLoading: boolean): void {
    super.updateContent(isLoading);
    const isToday = this.isToday && this.curType === EnRankType.RANK_TYPE_DAY;
    // The end notice needs today's daily ranking and a closed but still online event; in all other
    // cases desc_sprite shows.
    const isOver = isToday && (this.controller.activity?.isOnlineButClose() ?? false);
    const words = { activity_end: isOver, desc_sprite: !isOver };
    for (const [name, active] of Object.entries(words)) {
      const node = this.boundNode.find(name);
      if (node) node.active = active;
    }
  }
}
