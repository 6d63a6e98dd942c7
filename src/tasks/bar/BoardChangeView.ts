import { TabStage } from '#common/tabs/TabStage';
import { PlayerManager } from '#data/PlayerManager';
import type { Prefab } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Rect } from '#engine/math';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { EventName, GameModule } from '#framework/GameEnum';
import { Logger } from '#framework/Logger';
import { ResourceType } from '#framework/ResourceDefine';
import { trackEvent } from '#framework/trackEvent';
import { ChildView } from '#framework/views/ChildView';
import type { SideCell } from './SideCell';

export enum BoardChangeType {
  NONE = 0,
  CUP = 1,
  CHEF = 2,
}

/** Less of the chef's energy, and the player is reminded that the main board has its own. */
const LITTLE = 10;

const amountOf = (type: ResourceType): number => PlayerManager.instance?.userData.resData.getResourceByType(type) ?? 0;

/** The board that is played beside the main one now. */
export function boardBeside(): BoardChangeType {
  if (Entry.getController('CupController')?.inLimitCupActivity) return BoardChangeType.CUP;
  return Entry.getController('ChefController')?.isPlayable ? BoardChangeType.CHEF : BoardChangeType.NONE;
}

/** The first cell of the order bar while two boards are played: the way from the one to the other. */
export class BoardChangeView extends ChildView implements SideCell {
  boardType = BoardType.MAIN;
  private changeType = BoardChangeType.NONE;

  static async loadPrefab(): Promise<Prefab | undefined> {
    return Entry.getManager(AssetsManager)?.loadPrefabAsync('remote/-views/changeboard/change_board_view');
  }

  override onInit(): void {
    this.addClickEventListenerByName('click_btn', () => this.goOver());
    this.addEventListener(EventName.UP_RES, ({ resourceType: type }) => {
      if (type === ResourceType.Power || type === ResourceType.ChefPower) this.updatePowerCount();
    });
    this.updatePowerCount();
  }

  checkChangeType(): void {
    const type = boardBeside();
    if (type === this.changeType) return;
    this.changeType = type;
    this.setNodeActive('to_cup', type === BoardChangeType.CUP);
    this.setNodeActive('to_main', type === BoardChangeType.CHEF);
    this.updateTip();
  }

  /** The cup is reached from the main board; the chef's board has another way in, and here the way out. */
  canShow(): boolean {
    this.checkChangeType();
    if (this.changeType === BoardChangeType.CHEF) return this.boardType === BoardType.CHEF;
    return this.changeType === BoardChangeType.CUP && this.boardType === BoardType.MAIN;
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
    const isLow = amountOf(ResourceType.ChefPower) < LITTLE;
    this.setNodeActive('main_tip', this.changeType === BoardChangeType.CHEF && isLow);
  }

  private goOver(): void {
    if (this.changeType === BoardChangeType.CHEF) {
      Entry.getController('ChefBoardViewController')?.toMainBoard();
      trackEvent('board_change_btn_click', { tili_num: amountOf(ResourceType.Power) });
    }
    const cupId = Entry.getController('CupController')?.limitCupId;
    if (this.changeType !== BoardChangeType.CUP || !cupId) return;
    Entry.getManager('TabBarManager')
      ?.switchBetween(GameModule.Main, GameModule.Cup, cupId, TabStage.Board)
      .catch((error: unknown) => Logger.error(`The board of the cup ${cupId} could not be opened.`, error));
    trackEvent('mainboard_shift_click');
  }
}
