/*
 * Connects the invitation window with its controller and with a table whose rows are drawn in
 * layers. Opening shows the data that is already loaded, then asks the server and draws again when
 * the answer is there. For each row, config and server status are joined into a `Milestone`, which
 * the cells of all layers receive. A tap on a claim button comes back here, goes to the
 * controller, and ends with a redraw. On WeChat, a club tab is opened and closed together with the
 * window.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { Widget } from '#engine/components/Widget';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { AssetHolder } from '#framework/views/AssetHolder';
import { BaseView } from '#framework/views/BaseView';
import { QXTableView, type TableViewDataSource } from '#framework/widgets/QXTableView';
import type { TableViewCell } from '#framework/widgets/TableViewCell';
import { PlatformManager } from '#platform/PlatformManager';
import type { ClubTab } from '../wechat/club/ClubTab';
import type { InviteViewController } from './InviteViewController';
import {
  countReached,
  InviteCell,
  InviteItemCell,
  InvitePromptCell,
  InviteResCell,
  InviteTextCell,
  InviteUICell,
  InviteCellLayer as Layer,
  type Milestone,
} from './inviteCells';

const ROW_HEIGHT = 130;
/** Height that the paper behind the list needs in addition to the rows. */
const BACKGROUND_MARGIN = 48;

/** Shows how many friends the player has invited, the rewards for it, and a button that shares a link. */
@registerClass('InviteView')
export class InviteView extends BaseView<'remote/-views/invite/prefab/invite_view'> implements TableViewDataSource {
  /**
   * One flag for all rows: while a claim waits for the server, taps on any claim button are
   * ignored.
   */
  private isClaiming = false;
  /** Second tab with the tasks of the game club. Exists only on WeChat. */
  private club: ClubTab | undefined;

  override onInit(): void {
    const { table } = this;
    if (table) {
      // The table asks this view for its layers, rows, heights and cells through the
      // `tableView...` methods below.
      table.dataSource = this;
      table.init();
    }
    this.addClickEventListenerByName('share_btn', this.invite);
    this.addClickEventListenerByName('rule_btn', () => this.showRules());
    this.addClickEventListenerByName('rule_bg_btn', () => this.setNodeActive('rule_bg_btn', false));
    this.club = Entry.getController('CircleTaskController')?.createTab(this);
  }

  override onOpen(): void {
    // The rules may still be open from the last time, because closing the window doesn't hide
    // them.
    this.setNodeActive('rule_bg_btn', false);
    this.refresh();
    if (!this.invitations.hadFirstClick()) this.invitations.setFirstClick();
    void this.updateFromServer();
    // The request above has only been started here, so the tab gets the state from before its
    // answer. `isOver` also needs `requested`, because `isAllReward` is true for an empty list.
    const { invitations } = this;
    this.club?.open({ canReward: invitations.canReward(), isOver: invitations.requested && invitations.isAllReward() });
  }

  override onOpenAnimationComplete(): void {
    this.club?.showPlatformButton();
  }

  override onClose(): void {
    this.club?.close();
  }

  /** Updates the list. It stays empty until the server has sent the invitations. */
  refresh(): void {
    const { inviteRewardData, inviteCount } = this.invitations;
    this.setText('came_label', i18nManager.getLabel('invite_came', [inviteCount]));
    if (!inviteRewardData) return;
    this.adjustBackgroundHeight();
    // Gives the cells back before the reload, so that `tableViewCellAtIndexInLayer` can take them
    // again instead of building new ones.
    this.table?.recycleAllCells();
    this.table?.reload();
  }

  tableViewNumberOfLayers(): number {
    // Layers are numbered from 0, so the last one, 4, gives 5 layers. A layer added after
    // `CELL_PROMPT` has to be used here instead, or it isn't drawn.
    return Layer.CELL_PROMPT + 1;
  }

  tableViewNumberOfCells(): number {
    return this.invitations.inviteDatas.length;
  }

  tableViewHeightForCellAtIndex(): number {
    return ROW_HEIGHT;
  }

  tableViewCellAtIndexInLayer(table: QXTableView, index: number, layer: Layer): TableViewCell {
    // A reused cell comes from the same layer but still has the content of an earlier row, so
    // `show` runs for old and new cells alike.
    const cell = table.dequeueReusableCellAt(index, layer) ?? this.makeCell(layer);
    const milestone = this.milestone(index);
    if (cell instanceof InviteCell && milestone) cell.show(milestone);
    return cell;
  }

  private get invitations(): InviteViewController {
    return this.viewController as InviteViewController;
  }

  private get table(): QXTableView | undefined {
    return this.getComponentWithName('scroll_view', QXTableView);
  }

  /**
   * Makes the paper behind the list shorter if the rows don't fill it. Not done if the window also has the tab of the
   * game club.
   */
  private adjustBackgroundHeight(): void {
    // For example, a height of 1000 with 5 rows leaves 1000 - 48 - 650 = 302 unused, and both
    // bottom margins grow by 302. Once the paper has shrunk to 698, the result is 0, so further
    // refreshes don't shrink it again. A missing node counts as height 0 and changes nothing.
    const unusedHeight =
      (this.getNodeWithName('invite_tag')?.height ?? 0) -
      BACKGROUND_MARGIN -
      this.tableViewNumberOfCells() * ROW_HEIGHT;
    if (this.club || unusedHeight <= 0) return;
    for (const name of ['mask_bg', 'invite_tag'] as const) {
      const widget = this.getComponentWithName(name, Widget);
      if (widget) widget.bottom = Number(widget.bottom ?? 0) + unusedHeight;
      widget?.updateAlignment();
    }
    // Aligns the list before its inner node, because the inner node depends on the size of the list.
    const list = this.table?.node;
    for (const node of [list, list?.child('view')]) node?.getComponent(Widget)?.updateAlignment();
  }

  private async updateFromServer(): Promise<void> {
    await this.invitations.requestInviteRewardDatas();
    // The player can close the window while the request is running, so the view is only drawn if
    // it is still active.
    if (this.isActive()) this.refresh();
  }

  /**
   * An arrow function keeps `this` when it is passed on as a click callback, here and in
   * `InviteUICell`.
   */
  private readonly invite = (): void => PlatformManager.instance.platform?.invite('', ShareType.INVITE);

  private async claim({ id }: Milestone): Promise<void> {
    if (this.isClaiming) return;
    // Set before the first `await`, so that a second tap in the meantime already finds it.
    this.isClaiming = true;
    try {
      if (await this.invitations.requestGetInviteRewards([id])) {
        FunctionsUtils.showFullScreenRewardViewWithPbData(this.rewardsOf(id));
        this.invitations.trackInviteReward(id);
      }
    } finally {
      // Runs after a failure too: otherwise one failed claim would block all later ones, and the
      // rows would not show a status that the controller has reloaded.
      this.isClaiming = false;
      this.invitations.refreshView();
    }
  }

  /**
   * The rewards come from the config, not from the server's response, so a row and the reward
   * window show the same ones.
   */
  private rewardsOf(id: string) {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.invitations.inviteConfigForId(id)?.inviteReward ?? '');
  }

  /**
   * Joins the status of a row with its config. With 8 invited friends and a count of 5,
   * `friendCount` is 5; with 3 friends it is 3. Returns undefined for an index outside the list.
   */
  private milestone(index: number): Milestone | undefined {
    const data = this.invitations.inviteDatas[index];
    if (!data) return undefined;
    const { id, rewardStatus: status } = data;
    const count = this.invitations.inviteConfigForId(id)?.count ?? 0;
    return {
      id,
      status,
      count,
      friendCount: countReached(this.invitations.inviteCount, count),
      rewards: this.rewardsOf(id),
    };
  }

  /**
   * Each layer has its own prefab. Only the `CELL_UI` cell has buttons, so it alone gets the
   * callbacks.
   */
  private makeCell(layer: Layer): InviteCell {
    switch (layer) {
      case Layer.CELL_UI: {
        const piece = this.instantiateNamed('cell_ui');
        return new InviteUICell(piece, piece.getComponent(AssetHolder), this.invite, (row) => void this.claim(row));
      }
      case Layer.CELL_RES:
        return new InviteResCell(this.instantiateNamed('cell_reward_res'));
      case Layer.CELL_ITEM:
        return new InviteItemCell(this.instantiateNamed('cell_reward_item'));
      case Layer.CELL_TEXT:
        return new InviteTextCell(this.instantiateNamed('cell_text'));
      case Layer.CELL_PROMPT:
        return new InvitePromptCell(this.instantiateNamed('cell_prompt'));
    }
  }

  private instantiateNamed(template: string): Node {
    const prefab = this.getPrefabWithName(template);
    // Every layer needs a cell for each row, so a missing prefab stops here with its name in the
    // message.
    if (!prefab) throw new Error(`The window of the invitations needs a prefab "${template}", but has none.`);
    return instantiate(prefab);
  }

  private showRules(): void {
    this.setNodeActive('rule_bg_btn', true);
    const background = this.getNodeWithName('rule_bg');
    // Grows from a fifth of the size in 0.3 seconds. `backOut` goes a little beyond full size
    // before it settles.
    if (background) tween(background).set({ scale: 0.2 }).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
  }
}
