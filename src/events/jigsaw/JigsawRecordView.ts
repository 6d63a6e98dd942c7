/*
 * Shows which pieces the player has sent and received, and lets them open an unclaimed gift again.
 * A tap on a tab runs selectList(), which marks the tab, asks the view controller for the list and
 * builds one row per record from a prefab. Because the answer can arrive late, selectedList
 * decides whether it is still wanted.
 */
import { Label } from '#engine/components/Label';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { LoadingManager } from '#framework/views/LoadingManager';
import { type JigsawExchangeRecord, EnJigsawExchangeType as List } from '#schema/pb';
import { oneLine } from '#social/plainText';

/**
 * The keys are names of nodes in the prefab. Both the click listeners and the marks loop over this
 * table, so a further tab needs an entry here and a node with a child named "selected".
 */
const TABS = { give_tab: List.JIGSAW_EXCHANGE_GIVE, receive_tab: List.JIGSAW_EXCHANGE_RECEIVE } as const;

/** Window with the lists of sent and received pieces. */
@registerClass('JigsawRecordView')
export class JigsawRecordView extends BaseView<'remote/-jigsaw/record/prefab/jigsaw_record_view'> {
  private selectedList = List.JIGSAW_EXCHANGE_GIVE;

  override onInit(): void {
    for (const [name, list] of Object.entries(TABS)) {
      this.addClickEventListenerByName(name as keyof typeof TABS, () => void this.selectList(list));
    }
  }

  override onOpen(): void {
    void this.selectList(List.JIGSAW_EXCHANGE_GIVE);
  }

  /**
   * If the player taps the second tab while the first list is loading, the first call finds
   * another value in selectedList and drops its records. After a failed request, the rows that
   * were there before stay.
   */
  private async selectList(list: List): Promise<void> {
    this.selectedList = list;
    for (const [name, each] of Object.entries(TABS)) {
      const mark = this.getNodeWithName(name as keyof typeof TABS)?.child('selected');
      if (mark) mark.active = each === list;
    }
    const spinner = LoadingManager.instance?.showLoading();
    const records = await (this.viewController as JigsawRecordViewController).recordsOf(list);
    LoadingManager.instance?.hideLoading(spinner);
    if (this.isActive() && this.selectedList === list && records) this.showRecords(records);
  }

  private showRecords(records: readonly JigsawExchangeRecord[]): void {
    const content = this.getNodeWithName('content');
    const template = this.getPrefabWithName('jigsaw_record_row');
    this.setNodeActive('no_exchange_label', records.length === 0);
    if (!content || !template) return;
    // Loops over a copy, because destroying rows can change the list of children.
    for (const old of [...content.children]) old.destroy();
    for (const record of records) {
      const row = instantiate(template);
      content.addChild(row);
      this.showRecord(row, record);
    }
  }

  private showRecord(row: Node, { recordId, jigsawId, uid, nickName, level }: JigsawExchangeRecord): void {
    // An empty uid means that nobody has claimed the gift. PieceGifts uses the same test to find
    // open gifts.
    const isTaken = uid !== '';
    const setLabel = (name: string, text: string, active: boolean) => {
      const node = row.child(name);
      const label = node?.getComponent(Label);
      if (!node || !label) return;
      node.active = active;
      label.text = text;
    };
    setLabel('level', i18nManager.getLabel('jigsaw_level', [level]), level > 0);
    // A friend without a nickname is shown by uid: with nickName "" and uid "42", the row reads
    // "42".
    setLabel('name', oneLine(nickName || uid), isTaken);
    for (const name of ['send_prompt', 'send_btn', 'cell_light']) {
      const node = row.child(name);
      if (node) node.active = !isTaken;
    }
    // Passes the ID of the existing gift along with the piece, unlike the tray of the page, which
    // passes just the piece.
    this.addClickEventListener(row.child('send_btn'), () =>
      Entry.getController('GiveJigsawViewController')?.showGift(jigsawId, recordId),
    );
    const picture = row.child('jigsaw_icon')?.getComponent(Sprite);
    void Entry.getController('JigsawViewController')
      ?.getNumJigsawImageByPoint(jigsawId)
      .then((frame) => {
        // The row may have been destroyed by a change of tab before the picture arrives.
        if (picture?.isValid) picture.spriteFrame = frame;
      });
  }
}

@viewController('JigsawRecordViewController')
export class JigsawRecordViewController extends BaseViewController<JigsawRecordView> {
  private readonly lists = new Map<List, readonly JigsawExchangeRecord[]>();

  /**
   * The next opening asks the server again, so a gift that was claimed in the meantime appears as
   * taken.
   */
  override viewDidDisappear(): void {
    this.lists.clear();
  }

  /**
   * Returns the list of sent or received pieces, or undefined if the request failed. The list is cached until the
   * window closes.
   */
  async recordsOf(exchangeType: List): Promise<readonly JigsawExchangeRecord[] | undefined> {
    const known = this.lists.get(exchangeType);
    if (known) return known;
    const list = await Entry.getController('JigsawController')?.gifts.requestRecords(exchangeType);
    // A failed request is not stored, so the next tap on the tab tries again. An empty list is
    // stored, since an empty array is truthy.
    if (list) this.lists.set(exchangeType, list);
    return list;
  }
}
