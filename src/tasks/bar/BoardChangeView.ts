import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/constants/BoardType';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Question } from '#framework/hooks/Question';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from './SideCell';

export enum BoardChangeType {
  NONE = 0,
  CUP = 1,
  CHEF = 2,
}

/** If the player has less energy for the chef event than this, the button to the main board has a red dot. */
const LOW_CHEF_ENERGY = 10;

const amountOf = (type: ResourceType): number => PlayerManager.instance?.userData.resData.getResourceByType(type) ?? 0;

/** Data of the button that leads from one board to another, while a live event has its own board. */
export interface BoardSwitch {
  readonly type: BoardChangeType;
  go(): void;
}

/** Returns where the button in the order bar leads. If a cup and the chef event are both running, the cup decides. */
export const eventBoardSwitch = new Question<[], BoardSwitch | undefined>(undefined, [
  'CupController',
  'ChefController',
]);

/** The first cell of the order bar. It leads to the board of a live event, or back to the main board. */
export class BoardChangeView extends ChildView implements SideCell {
  boardType = BoardType.MAIN;
  /** Where the button leads, or undefined if it leads nowhere. */
  private boardSwitch: BoardSwitch | undefined;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync('remote/-views/changeboard/change_board_view');
  }

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () => this.boardSwitch?.go());
    this.addEventListener(EventName.UP_RES, ({ resourceType: type }) => {
      if (type === ResourceType.Power || type === ResourceType.ChefPower) this.updatePowerCount();
    });
    this.updatePowerCount();
  }

  checkChangeType(): void {
    const boardSwitch = eventBoardSwitch.ask();
    if (boardSwitch?.type === this.boardSwitch?.type) return;
    this.boardSwitch = boardSwitch;
    this.setNodeActive('to_cup', boardSwitch?.type === BoardChangeType.CUP);
    this.setNodeActive('to_main', boardSwitch?.type === BoardChangeType.CHEF);
    this.updateTip();
  }

  /**
   * True on the main board if the button leads to a cup, and on the board of the chef event if it leads to the main
   * board.
   */
  canShow(): boolean {
    this.checkChangeType();
    if (this.boardSwitch?.type === BoardChangeType.CHEF) return this.boardType === BoardType.CHEF;
    return this.boardSwitch?.type === BoardChangeType.CUP && this.boardType === BoardType.MAIN;
  }

  getViewRect(): Rect {
    return this.node?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  showView(): void {
    this.show();
  }

  hideView(): void {
    this.hide();
  }

  private updatePowerCount(): void {
    this.setText('power_count', amountOf(ResourceType.Power));
    this.updateTip();
  }

  private updateTip(): void {
    const isLow = amountOf(ResourceType.ChefPower) < LOW_CHEF_ENERGY;
    this.setNodeActive('main_tip', this.boardSwitch?.type === BoardChangeType.CHEF && isLow);
  }
}
