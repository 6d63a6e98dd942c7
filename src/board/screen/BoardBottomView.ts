import { BoardType } from '#framework/BoardType';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { GameItemInfoView } from '../info/GameItemInfoView';
import { WareHouseEntryView } from '../warehouse/view/WareHouseEntryView';

/** The bar below a board: the way back, what is selected, and the warehouse. */
export class BoardBottomView extends ChildView {
  backButtonCallback: (() => void) | undefined;
  readonly gameItemInfoView = new GameItemInfoView(this);
  private readonly warehouseEntry = new WareHouseEntryView(this);

  constructor(
    parentView: BaseView,
    private readonly boardType: BoardType,
  ) {
    super(parentView);
  }

  override onInit(): void {
    const [info, door] = [this.getNodeWithName('game_item_info_view'), this.getNodeWithName('ware_house_entry')];
    if (info) this.gameItemInfoView.bindNode(info);
    if (door && this.boardType === BoardType.MAIN) this.warehouseEntry.bindNode(door);
    else this.setNodeActive('ware_house_entry', false);
    this.addClickEventListenerByName('back_btn', () => this.backButtonCallback?.());
  }

  override onOpen(): void {
    this.gameItemInfoView.updateView();
  }
}
