/*
 * Fills two pack slots from the rows of the gift controller, pairing slot and row by position.
 * Opening the window and each `GIFT_PACK_UP` event run the same redraw, so button texts and
 * colours follow the purchase data while the window stays open. A tap passes the row to the view
 * controller, which decides whether a payment starts.
 */
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import type { BubbleGiftModel } from '#config/generated/models';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { Clock } from '#framework/widgets/Clock';
import { paintButton } from '#framework/widgets/paintButton';
import { RewardManager } from '#shell/rewards/RewardManager';
import type { MidAtumnBubbleGiftController } from './MidAtumnBubbleGiftController';
import type { MidAutumnActivityGiftViewController } from './MidAutumnActivityGiftViewController';

/**
 * The position of a name here is also the index into `rows`, so reordering the names swaps the
 * packs on screen.
 */
const PACKS = ['pack_0', 'pack_1'] as const;

/** Window with the two packs of the event. */
@registerClass('MidAutumnActivityGiftView')
export class MidAutumnActivityGiftView extends BaseView<'remote/-activity/-midautumn/activity/prefab/mid_autumn_activity_gift_view'> {
  override onInit(): void {
    const clock = new Clock(this);
    const node = this.getNodeWithName('timer');
    if (node) clock.bindNode(node);
    clock.setTimeOutByWhatTime(this.gifts?.endTime ?? 0);
    PACKS.forEach((name, place) => {
      this.addClickEventListener(this.getNodeWithName(name)?.child('buy_btn'), () => {
        // Looks the row up at the time of the tap, with the same index as `refresh`, so the pack
        // bought is the one at that position.
        const row = this.gifts?.rows[place];
        if (row) void (this.viewController as MidAutumnActivityGiftViewController).buy(row);
      });
    });
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.refresh());
  }

  override onOpen(): void {
    this.refresh();
  }

  private get gifts(): MidAtumnBubbleGiftController | undefined {
    return Entry.getController('MidAtumnBubbleGiftController');
  }

  private refresh(): void {
    PACKS.forEach((name, place) => {
      const [node, row] = [this.getNodeWithName(name), this.gifts?.rows[place]];
      if (!node) return;
      // A slot without a row is hidden: with one row, `pack_1` disappears.
      node.active = row !== undefined;
      if (row) this.showPack(node, row);
    });
  }

  private showPack(node: Node, row: BubbleGiftModel): void {
    // Checks this pack only. After a purchase the other pack keeps its price and green button, and
    // `buy` in the view controller turns the tap down with a tip.
    const isBought = this.gifts?.wasBought(row.id) ?? false;
    const rewards = FunctionsUtils.convertConfigPropsToPbDatas(row.propId);
    node.child('gift_root')?.children.forEach((cell, place) => {
      const reward = rewards[place];
      // Cells beyond the last reward are hidden: with two rewards and four cells, the last two go.
      cell.active = reward !== undefined;
      RewardManager.showReward(cell.child('icon')?.getComponent(Sprite), reward);
      setLabelText(cell.child('value'), `×${reward?.amount ?? ''}`);
    });
    const button = node.child('buy_btn');
    setLabelText(button?.child('label'), isBought ? i18nManager.getLabel('UI_bought') : `￥${row.realPrice}`);
    paintButton(button, isBought ? 'grey' : 'green');
    setLabelText(node.child('worth')?.child('org_price'), `￥${row.orgPrice}`);
  }
}
