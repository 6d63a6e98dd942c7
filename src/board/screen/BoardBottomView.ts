import { AtlasType } from '#data/enums/AtlasType';
import { PlayerManager } from '#data/PlayerManager';
import { SpriteAtlas } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Rect } from '#engine/math';
import { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import type { BaseView } from '#framework/views/BaseView';
import { ChildView } from '#framework/views/ChildView';
import { GameItemInfoView } from '../info/GameItemInfoView';
import { WareHouseEntryView } from '../warehouse/view/WareHouseEntryView';

const taskList = () => Entry.getController('CupIntroViewController');
const book = () => Entry.getController('AtlasViewController');

/**
 * The bar at the bottom of a board page: the back button, the information bar, and a button that depends on the board.
 */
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
    const [info, warehouse] = [this.getNodeWithName('game_item_info_view'), this.getNodeWithName('ware_house_entry')];
    if (info) this.gameItemInfoView.bindNode(info);
    if (warehouse && this.boardType === BoardType.MAIN) this.warehouseEntry.bindNode(warehouse);
    this.addClickEventListenerByName('back_btn', () => this.backButtonCallback?.());
    this.addClickEventListenerByName('task_list_btn', () => taskList()?.showView());
    this.addClickEventListenerByName('book', () => book()?.showView(AtlasType.CHEF));
    this.updateView();
  }

  override onOpen(): void {
    this.updateView();
    this.gameItemInfoView.updateView();
  }

  /** World coordinates of the button of the collection book, for a tutorial on the chef's board. */
  getAtlasBtnRect(): Rect | undefined {
    return this.getNodeWithName('book')?.visibleWorldBounds;
  }

  private updateView(): void {
    const { boardType } = this;
    this.setNodeActive('ware_house_entry', boardType === BoardType.MAIN);
    this.setNodeActive('task_list_btn', boardType === BoardType.CUP && taskList() !== undefined);
    this.setNodeActive('book', boardType === BoardType.CHEF && book() !== undefined);
    if (boardType === BoardType.CUP) this.showCup(PlayerManager.instance?.userData.cupData?.curCupId);
  }

  /** Shows the cup's own icon on the button `task_list_btn`. Does nothing if the cup has no icon of its own. */
  private showCup(cupId: string | undefined): void {
    const frame = this.getAssetWithName('board_textures', SpriteAtlas)?.getSpriteFrame(`task_list_${cupId}`);
    const icon = this.getComponentWithName('task_list_icon', Sprite);
    if (icon && frame) icon.spriteFrame = frame;
  }
}
