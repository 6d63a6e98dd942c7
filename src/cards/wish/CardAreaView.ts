/*
 * Builds the section of one card group in which the player picks a card they lack. The constructor
 * filters the cards, so the height is known before any card node exists. showCards later creates
 * the parts of each card and spreads them over one container per kind of part.
 */
import { instantiate } from '#engine/prefab/instantiate';
import { i18nManager } from '#framework/texts/i18nManager';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import type { LayerView } from '../album/list/LayerView';
import { BaseMarketComp } from '../market/parts';
import type { CardData } from '../records/CardData';
import type { CardGroupData } from '../records/CardGroupData';
import { cardSelect } from './cardSelect';

const COLUMNS = 3;
const TITLE_HEIGHT = 42;
const ROW_HEIGHT = 294;
const PARTS = ['content', 'icon', 'name', 'index', 'top'] as const;

/** A group with its missing cards. The cards are created when the group first becomes visible. */
export class CardAreaView extends ChildView<'remote/-card/divination/cardselect/prefab/card_area_view'> {
  /**
   * Also tells showCards whether the cards were already built.
   */
  readonly allCardSelects: cardSelect[] = [];
  readonly cards: readonly CardData[];

  constructor(
    parent: BaseView,
    readonly data: CardGroupData,
  ) {
    super(parent);
    // Filtered once. A card unlocked later stays in the list until a new view is created.
    this.cards = data.cardDatas.filter((card) => card.isLocked());
  }

  get wholeHeight(): number {
    // Seven cards need three rows: 42 + 3 * 294 = 924. Without missing cards only the title's 42
    // remain.
    return TITLE_HEIGHT + ROW_HEIGHT * Math.ceil(this.cards.length / COLUMNS);
  }

  override onInit(): void {
    this.setText('groupName', i18nManager.getLabel(this.data.name));
  }

  showCards(chosen: CardData | undefined): void {
    // Later calls end here, so their `chosen` does not change the selection marks.
    if (this.allCardSelects.length) return;
    for (const card of this.cards) {
      // Each container receives its parts in the order of the cards, which keeps the parts of one
      // card at the same position in all containers.
      for (const piece of PARTS) this.add(piece, new BaseMarketComp(this), card);
      const select = new cardSelect(this);
      this.add('select', select, card);
      select.handleSelectVisual(chosen);
      this.allCardSelects.push(select);
    }
  }

  private add(piece: (typeof PARTS)[number] | 'select', part: LayerView<CardData>, card: CardData): void {
    const template = this.getPrefabWithName(`card_${piece}`);
    if (!template) return;
    part.bindNode(instantiate(template));
    part.setData(card);
    this.getNodeWithName(`${piece}_container`)?.addChild(part.boundNode);
  }
}
