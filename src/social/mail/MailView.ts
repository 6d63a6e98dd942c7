import { Button } from '#engine/components/Button';
import { ScrollEvent, ScrollView } from '#engine/components/ScrollView';
import { registerClass } from '#framework/classes/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { lowerDialog, setListHeight } from '#framework/widgets/lowerDialog';
import { enableButton } from '../enableButton';
import { MailCell } from './MailCell';
import type { MailViewController } from './MailViewController';

const GAP = 10;
/**
 * Height of the list in the prefab. With few mails the list becomes shorter, but always has space for `MIN_ROWS` rows.
 */
const MAX_LIST_HEIGHT = 794;
const MIN_ROWS = 3;

/** List of mails. Only visible rows have nodes. */
@registerClass('MailView')
export class MailView extends BaseView<'remote/-views/mail/mail_view'> {
  /** Visible rows by their index in the list. */
  private cells = new Map<number, MailCell>();
  private readonly unusedCells: MailCell[] = [];

  override onInit(): void {
    this.addClickEventListenerByName('reward_btn', () => void this.mails.rewardAllMail());
    this.addClickEventListenerByName('delete_btn', () => this.mails.deleteAllRewardMailData());
    this.list?.node.on(ScrollEvent.Scrolling, this.showRows, this);
  }

  override onOpen(): void {
    this.mails.sortMailData();
    this.refresh();
    void this.list?.scrollTo({ y: 0 });
    void this.updateFromServer();
  }

  override onClose(): void {
    this.mails.serialization();
    this.mails.updateMailRedDot();
  }

  refresh(): void {
    const { mailDatas } = this.mails;
    this.setNodeActive('empty_view', mailDatas.length === 0);
    this.setNodeActive('data_view', mailDatas.length > 0);
    const isEveryClaimed = mailDatas.every((mail) => mail.isReward());
    enableButton(this.getComponentWithName('reward_btn', Button), 'green', !isEveryClaimed);
    const isAnyClaimed = mailDatas.some((mail) => mail.isReward());
    enableButton(this.getComponentWithName('delete_btn', Button), 'blue', isAnyClaimed);
    this.adjustHeight(mailDatas.length);
    const content = this.getNodeWithName('content');
    const visibleHeight = this.list?.view?.height ?? 0;
    if (content) content.height = Math.max(mailDatas.length * this.rowDistance + GAP, visibleHeight);
    // Limits the scroll position, because the list may have become shorter.
    void this.list?.scrollTo({});
    for (const row of [...this.cells.keys()]) this.recycle(row);
    this.showRows();
  }

  private get mails(): MailViewController {
    return this.viewController as MailViewController;
  }

  private get list(): ScrollView | undefined {
    return this.getComponentWithName('scroll_view', ScrollView);
  }

  /** Height of one row, including the gap to the next row. */
  private get rowDistance(): number {
    return (this.getPrefabWithName('mail_cell')?.data.root.size?.[1] ?? 0) + GAP;
  }

  /** Makes the window smaller if there are few mails. */
  private adjustHeight(mails: number): void {
    const height = Math.min(MAX_LIST_HEIGHT, Math.max(mails, MIN_ROWS) * this.rowDistance + GAP);
    lowerDialog(this.boundNode, MAX_LIST_HEIGHT - height, ['delete_btn', 'reward_btn']);
    const { list } = this;
    if (!list) return;
    // Resets the position of the list, as `setListHeight` needs it. `lowerDialog` does this only for direct children of
    // the window.
    list.node.y = 0;
    setListHeight(list, height);
  }

  private async updateFromServer(): Promise<void> {
    const hasResponse = await this.mails.updateMail();
    if (!this.isActive()) return;
    if (hasResponse) this.refresh();
    else TipsManager.instance?.show('UI_wlyc');
  }

  private showRows(): void {
    const { list, rowDistance } = this;
    const top = list?.offset.y ?? 0;
    const bottom = top + (list?.view?.height ?? 0);
    const isInView = (row: number): boolean => row * rowDistance + GAP < bottom && (row + 1) * rowDistance > top;
    for (const row of [...this.cells.keys()]) if (!isInView(row)) this.recycle(row);
    this.mails.mailDatas.forEach((mail, row) => {
      if (!isInView(row) || this.cells.has(row)) return;
      const cell = this.unusedCells.pop() ?? new MailCell(this);
      this.cells.set(row, cell);
      cell.showMail(mail, -rowDistance * (row + 0.5) - GAP / 2);
    });
  }

  private recycle(row: number): void {
    const cell = this.cells.get(row);
    if (!cell) return;
    this.cells.delete(row);
    cell.hide();
    this.unusedCells.push(cell);
  }
}
