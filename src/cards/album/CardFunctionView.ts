/*
 * Fills two columns with entrance buttons and keeps them up to date. Both lists are built once,
 * from fixed rows, and share one resource loader, which this view owns and destroys together with
 * itself. Opening the view and three events run the same refresh over both lists.
 */
import { BtnListType, type EntranceButtonRow } from '#activity/entrances/ButtonDefine';
import { CardLeftStaticBtnDatas, CardRightStaticBtnDatas } from '#activity/entrances/columns';
import { ButtonList } from '#activity/entrances/list/ButtonList';
import { EntranceResourceLoader } from '#activity/entrances/list/EntranceResourceLoader';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { BaseView } from '#framework/views/BaseView';

type Column = 'left_btn_list$Widget' | 'right_btn_list';

@registerClass('CardFunctionView')
export class CardFunctionView extends BaseView<'remote/-activity/entrybuttons-j/prefab/card_function_view'> {
  private readonly loader = new EntranceResourceLoader();
  private lists: readonly ButtonList[] = [];

  override onInit(): void {
    // Assigned only after both columns exist. If one of them throws, the field stays empty and no
    // half of the view is refreshed.
    this.lists = [
      this.createColumn('left_btn_list$Widget', BtnListType.LEFT, CardLeftStaticBtnDatas),
      this.createColumn('right_btn_list', BtnListType.RIGHT, CardRightStaticBtnDatas),
    ];
    for (const event of [EventName.MarketOnLine, EventName.ACTIVITY_OPEN_STATUS_CHANGE, EventName.UPDATE_BUTTONS]) {
      this.addEventListener(event, () => this.refresh());
    }
  }

  override onOpen(): void {
    this.refresh();
  }

  override onDestroy(): void {
    this.loader.destroy();
  }

  private createColumn(name: Column, type: BtnListType, rows: readonly EntranceButtonRow[]): ButtonList {
    const node = this.getNodeWithName(name);
    if (!node) throw new Error(`${this.viewClassName} needs a node "${name}" for its buttons, but has none.`);
    const list = new ButtonList({ loader: this.loader, static: rows }, this);
    // The type and the node are set before the list is returned, so refresh does not meet an
    // unbound list.
    list.type = type;
    list.bindNode(node);
    return list;
  }

  private refresh(): void {
    for (const list of this.lists) {
      list.updateButtonVisible();
      list.updateViewWithoutAnim();
      list.updateVisible();
      list.sortButtons();
    }
  }
}
