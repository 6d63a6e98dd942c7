import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventName } from '#framework/GameEnum';
import { Question } from '#framework/Question';
import { ResourceType } from '#framework/ResourceDefine';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from './SideCell';

export enum BoardChangeType {
  NONE = 0,
  CUP = 1,
  CHEF = 2,
}

/** Less of the chef's energy, and the player is reminded that the main board has its own. */
const LOW_CHEF_ENERGY = 10;

const amountOf = (type: ResourceType): number => PlayerManager.instance?.userData.resData.getResourceByType(type) ?? 0;

/** The way between the main board and one that an event plays beside it. */
export interface BoardSwitch {
  readonly type: BoardChangeType;
  go(): void;
}

/** While two events play on boards of their own, the first one shows its way. */
export const eventBoardSwitch = new Question<[], BoardSwitch | undefined>(undefined, [
  'CupController',
  'ChefController',
]);

/** The first cell of the order bar while two boards are played: the way from the one to the other. */
export class BoardChangeView extends ChildView implements SideCell {
  boardType = BoardType.MAIN;
  /** It also leads out when its event has just ended. */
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
    const way = eventBoardSwitch.ask();
    if (way?.type === this.boardSwitch?.type) return;
    this.boardSwitch = way;
    this.setNodeActive('to_cup', way?.type === BoardChangeType.CUP);
    this.setNodeActive('to_main', way?.type === BoardChangeType.CHEF);
    this.updateTip();
  }

  /** The cup is reached from the main board; the chef's board has another way in, and here the way out. */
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
    const label = this.getComponentWithName('power_count', Label);
    if (label) label.text = String(amountOf(ResourceType.Power));
    this.updateTip();
  }

  private updateTip(): void {
    const isLow = amountOf(ResourceType.ChefPower) < LOW_CHEF_ENERGY;
    this.setNodeActive('main_tip', this.boardSwitch?.type === BoardChangeType.CHEF && isLow);
  }
}
