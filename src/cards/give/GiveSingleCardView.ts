import { registerClass } from '#framework/classes/registry';
import { CardType } from '../CardDefine';
import { SingleCardView } from '../singlecard/SingleCardView';

const SPARE_CARD_NODES: Readonly<Record<CardType, string>> = {
  [CardType.NORMAL]: 'card_bg_incline1',
  [CardType.SILVER]: 'card_bg_incline2',
  [CardType.GOLD]: 'card_bg_incline3',
};

/** The enlarged card. If the player has several copies, a second card is visible behind it. */
@registerClass('GiveSingleCardView')
export class GiveSingleCardView extends SingleCardView {
  override updateView(): void {
    super.updateView();
    for (const [kind, name] of Object.entries(SPARE_CARD_NODES)) {
      const spare = this.node?.find(name);
      if (spare) spare.active = this.hasSpare && Number(kind) === this.card?.cardType;
    }
  }

  /** Hides the "new" tag and the number of copies if the player has fewer than two copies. */
  override updateTagsVisible(): void {
    super.updateTagsVisible();
    if (this.hasSpare) return;
    for (const name of ['new_tag', 'tag_count', 'count'] as const) this.setNodeActive(name, false);
  }

  private get hasSpare(): boolean {
    return (this.card?.count ?? 0) >= 2;
  }
}
