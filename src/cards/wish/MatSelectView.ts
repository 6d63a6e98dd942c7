/*
 * Keeps a sorted list of spare cards in step with the choice of cards to give. Opening the window
 * finds the spare cards again, updates the choice with them and redraws both. Choosing a card or
 * clearing a slot changes the choice first, and `refreshChoice` then redraws the slots, the
 * counter, the confirm button and the selection layer of the list. Sorting rebuilds the list but
 * leaves the choice alone. The result leaves through the controller's `confirm`, while cancelling
 * closes the window without one.
 */
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { paintButton } from '#framework/widgets/paintButton';
import { QXDropDown } from '#framework/widgets/QXDropDown';
import { QXTableView } from '#framework/widgets/QXTableView';
import { LayeredList } from '../album/list/LayeredList';
import { CardController } from '../CardController';
import type { CardData } from '../records/CardData';
import type { MatSelectViewController } from './MatSelectViewController';
import { CardMatContainer } from './mats/CardMatContainer';
import { matLayers, SELECTION_LAYER } from './mats/layers';
import { MATERIAL_COUNT, MatChoice } from './mats/MatChoice';
import { createSortings, isReversible, type MatSort, pointArrow, showDirection } from './mats/MatSortTypeDropItem';
import { findSpareCards, type SpareCards, sortSpares } from './mats/spareCards';

/** Selection of the cards to give for a wish: a list of spare cards, and three slots above it. */
@registerClass('MatSelectView')
export class MatSelectView extends BaseView<'remote/-card/divination/matselect/prefab/mat_select_view'> {
  /**
   * Lives as long as the view, so it outlasts a closed window. That is why `onOpen` has to update
   * it with the cards now on offer.
   */
  readonly choice = new MatChoice();
  /** The spare cards that the list shows, in the same order. */
  cardDatas: readonly CardData[] = [];
  /**
   * Result of the last search in `onOpen`. Sorting starts from it, without a new search.
   */
  private spares: SpareCards = { main: [], season: [] };
  private readonly sortings = createSortings();
  /**
   * The `type` of this object also holds the direction, so reversing the order changes the entry
   * in `sortings` itself.
   */
  private sorting = this.sortings[0];
  private slots: readonly CardMatContainer[] = [];
  private list: LayeredList<CardData> | undefined;

  override onInit(): void {
    this.slots = this.createSlots();
    this.list = new LayeredList<CardData>(this, {
      table: this.getComponentWithName('card_list', QXTableView),
      row: 'card_list_cell',
      height: 200,
      columns: 4,
      layers: matLayers,
      // A function, because `refreshList` replaces the array. A reference taken here would keep
      // pointing to the first, empty one.
      items: () => this.cardDatas,
    });
    this.addClickEventListenerByName('confirm_btn', () => this.confirm());
    this.addClickEventListenerByName('btn_close', () => this.cancel());
    this.addClickEventListenerByName('screen', () => this.closeSorts());
    const { dropDown } = this;
    if (!dropDown) return;
    dropDown.pushItemDatas(this.sortings);
    dropDown.resetSelectedTarget();
    dropDown.onClick = () => pointArrow(this.getNodeWithName('dropArrow'), !dropDown.isShowing);
    dropDown.ItemClickEvent = (sorting) => this.sortBy(sorting as MatSort);
  }

  /**
   * Updates the list and the selection, because the number of copies may have changed since the window was last open.
   */
  override onOpen(): void {
    const cards = CardController.instance;
    this.spares = findSpareCards(cards?.userCardData, Boolean(cards?.curMatchId));
    const offered = [...this.spares.main, ...this.spares.season];
    // Must precede `refreshChoice`, which draws the slots from the updated choice.
    this.choice.update(offered);
    this.setNodeActive('no_card', offered.length === 0);
    this.dropDown?.setClickOpenStatus(offered.length > 0);
    this.refreshList();
    this.refreshChoice();
  }

  override onClose(): void {
    this.closeSorts();
  }

  choose(card: CardData): void {
    // Any value returned here is shown as a tip. The slots are redrawn only when there is none.
    const refusal = this.choice.choose(card);
    if (refusal) TipsManager.instance?.show(refusal);
    else this.refreshChoice();
  }

  private clear(slot: number): void {
    this.choice.clear(slot);
    this.refreshChoice();
  }

  private confirm(): void {
    // Passes a copy, so that the confirmed cards do not depend on the choice, which stays in use
    // for the next opening.
    if (this.choice.isComplete) this.panel.confirm([...this.choice.selectedMats]);
    else TipsManager.instance?.show('select_three_matCards');
  }

  private cancel(): void {
    const wishPage = Entry.getController('CardDivinationViewController');
    if (wishPage) wishPage.hasFilledMat = false;
    // No cards are handed over, so the pending `trySelectMatCard` rejects with "Cancel".
    this.panel.hideView();
  }

  /** Sorts the list. Selecting the same sorting again reverses the order, if it is reversible. */
  private sortBy(sorting: MatSort): void {
    // `~` turns n into -n - 1, and a second use restores it: 2 becomes -3, then 2 again. The
    // comparison is by identity, so the drop-down must hand back the same object that it was
    // given. A reversed sorting stays reversed when the player comes back to it from another one.
    if (sorting === this.sorting && isReversible(sorting)) sorting.type = ~sorting.type;
    this.sorting = sorting;
    this.setText('sortTypeLabel', i18nManager.getLabel(sorting.name));
    showDirection(this.getNodeWithName('tipArrow'), sorting);
    pointArrow(this.getNodeWithName('dropArrow'), false);
    this.refreshList();
  }

  private closeSorts(): void {
    this.dropDown?.hideDropItems();
    pointArrow(this.getNodeWithName('dropArrow'), false);
  }

  private refreshList(): void {
    this.cardDatas = sortSpares(this.spares, this.sorting?.type ?? 0);
    this.list?.reload();
    this.list?.table.scrollToContentOffset({ x: 0, y: 0 });
  }

  private refreshChoice(): void {
    const { choice } = this;
    for (const [i, slot] of this.slots.entries()) slot.updateView(choice.slots[i]);
    this.setText('num', `${choice.selectedMats.length}/${MATERIAL_COUNT}`);
    paintButton(this.getNodeWithName('confirm_btn'), choice.isComplete ? 'green' : 'grey');
    // Updates one layer instead of reloading, unlike `refreshList`, which also scrolls back to the
    // top.
    this.list?.update(SELECTION_LAYER);
  }

  private createSlots(): CardMatContainer[] {
    const template = this.getPrefabWithName('card_mat_container');
    const root = this.getNodeWithName('matRoot');
    if (!template || !root) return [];
    // One view per entry of `choice.slots`, in the same order. `refreshChoice` and the cancel
    // callback rely on this shared index.
    return this.choice.slots.map((_, i) => {
      const slot = new CardMatContainer(this);
      slot.bindNode(instantiate(template));
      slot.clickCancelFunc = () => this.clear(i);
      root.addChild(slot.boundNode);
      return slot;
    });
  }

  private get dropDown(): QXDropDown | undefined {
    return this.getComponentWithName('sort_drop_down', QXDropDown);
  }

  private get panel(): MatSelectViewController {
    return this.viewController as MatSelectViewController;
  }
}
