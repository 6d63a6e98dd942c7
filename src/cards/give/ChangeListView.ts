/*
 * Switches between two tabs, each with its own table of gifts. A tap on a tab first asks the
 * controller to update that list, and the tab changes when the answer is there. The lists
 * themselves stay in `mListsMap` of the controller, and the tables are told to load again each
 * time their tab is shown.
 */
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { EnJigsawExchangeType as List } from '#schema/pb';
import type { ChangeListViewController, GiftList } from './ChangeListViewController';
import { ListChildView } from './ListChildView';

const TABS = {
  [List.JIGSAW_EXCHANGE_GIVE]: { button: 'give_list_btn', list: 'give_scroll_view' },
  [List.JIGSAW_EXCHANGE_RECEIVE]: { button: 'get_list_btn', list: 'get_scroll_view' },
} as const;
const LISTS = [List.JIGSAW_EXCHANGE_GIVE, List.JIGSAW_EXCHANGE_RECEIVE] as const;

/** The lists of given and received cards. */
@registerClass('ChangeListView')
export class ChangeListView extends BaseView<'remote/-card/list/change_list_view'> {
  private readonly tables = new Map<GiftList, ListChildView>();
  private selectedList: GiftList = List.JIGSAW_EXCHANGE_GIVE;

  get gifts(): ChangeListViewController {
    return this.viewController as ChangeListViewController;
  }

  override onInit(): void {
    for (const type of LISTS) {
      const node = this.getNodeWithName(TABS[type].list);
      if (node) {
        const table = new ListChildView(this);
        table.listType = type;
        table.bindNode(node);
        this.tables.set(type, table);
      }
      this.addClickEventListenerByName(TABS[type].button, () => void this.selectList(type));
    }
  }

  override onOpen(): void {
    // The controller's `showView` has just updated the given cards, so this tab can be shown
    // without another request.
    this.selectedList = List.JIGSAW_EXCHANGE_GIVE;
    this.showTab(this.selectedList);
  }

  private async selectList(type: GiftList): Promise<void> {
    // Set before the request, so that a later tap can overrule this one.
    this.selectedList = type;
    const isNew = await this.gifts.updateList(type);
    // If the player taps the received cards and then the given ones while the first request runs,
    // the first call ends here. Only the last choice changes the tab.
    if (!this.isActive() || this.selectedList !== type) return;
    // After a failed update the tab still changes. It then shows the list loaded earlier, if there
    // is one.
    if (!isNew) TipsManager.instance?.show('UI_wlyc');
    this.showTab(type);
  }

  private showTab(chosen: GiftList): void {
    // Goes through both tabs, so the one shown before loses its mark and its list is hidden.
    for (const type of LISTS) {
      const { button, list } = TABS[type];
      const mark = this.getNodeWithName(button)?.find('selected');
      if (mark) mark.active = type === chosen;
      this.setNodeActive(list, type === chosen);
    }
    // Shows the text for an empty list only if the list was loaded.
    this.setNodeActive('no_record_node', this.gifts.mListsMap.get(chosen)?.length === 0);
    this.tables.get(chosen)?.upLoad();
  }
}
