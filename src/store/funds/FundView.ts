import { runAfterMove } from '#board/registry/automaticWindows';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import { SpriteAtlas } from '#engine/assets/assets';
import { Label } from '#engine/components/Label';
import { Layout } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import type { PlainEvent } from '#framework/hooks/EventPayloads';
import { BaseView } from '#framework/views/BaseView';
import { playSkippable } from '#framework/views/playSkippable';
import { FundItem } from './FundItem';
import type { FundViewController } from './FundViewController';

const PULSE_SECONDS = 0.5;
/** Scroll time in seconds for each row. */
const SECONDS_PER_ROW = 0.1;
const SCROLL_DELAY_SECONDS = 1.5;

/**
 * The page of a fund. It shows the rewards by player level, the lowest level at the bottom, and a button to buy the
 * fund.
 */
export abstract class FundView<
  C extends FundViewController,
> extends BaseView<'remote/-views/lifelongfund/lifelong_fund_view'> {
  protected items: FundItem[] = [];
  private scrollTimer = 0;

  protected abstract readonly boughtEvent: PlainEvent;
  protected abstract readonly claimedEvent: PlainEvent;

  protected get fund(): C | undefined {
    return this.viewController as C | undefined;
  }

  override onInit(): void {
    const button = this.getNodeWithName('pay_btn');
    if (button) tween(button).to(PULSE_SECONDS, { scale: 1.2 }).to(PULSE_SECONDS, { scale: 1 }).repeatForever().start();
    this.addClickEventListenerByName('pay_btn', () => void this.fund?.pay());
    this.addEventListener(this.boughtEvent, () => this.onBought());
    this.addEventListener(this.claimedEvent, () => this.scrollLater());
  }

  override onOpen(): void {
    this.fund?.upMaxCanGetModelOfNextModel();
    this.buildRows();
    this.showOffer();
  }

  override onOpenAnimationComplete(): void {
    void this.showNextReward();
  }

  protected onBought(): void {
    for (const item of this.items) item.refresh();
    this.showOffer();
    this.refreshDot();
  }

  protected showOffer(): void {
    const isBought = this.fund?.isPaied ?? false;
    const { price = 0, originalprice = 0 } = this.fund?.goods ?? {};
    this.setNodeActive('pay_btn', !isBought);
    this.setNodeActive('text_bg', isBought);
    this.setNodeActive('org', !isBought && originalprice > 0);
    this.setText('price', `￥${price}`);
    const old = this.getNodeWithName('org_price')?.getComponentInChildren(Label);
    if (old) old.text = `￥${originalprice}`;
  }

  protected refreshDot(): void {
    if (this.fund) refreshRedDots(this.fund.settings.redDot);
  }

  /** Called when the player has closed the reward window after a claim. */
  protected abstract onRewardClosed(): void;

  private buildRows(): void {
    const { fund } = this;
    const template = this.getPrefabWithName('item');
    const content = this.scroll?.content;
    if (!fund || !template || !content) return;
    for (const item of this.items) item.destroy();
    this.items = fund.shownRows.map((row, index) => {
      const item = new FundItem(this, fund, row, index, this.frame, () => this.onRewardClosed());
      item.bindNode(instantiate(template));
      return item;
    });
    let place = 0;
    for (const item of this.items) if (!item.row.isMilestone) item.setBoard(place++);
    for (const item of this.items.toReversed()) content.addChild(item.boundNode);
    content.getComponent(Layout)?.updateLayout();
  }

  private readonly frame = (name: string) => this.getAssetWithName('fund', SpriteAtlas)?.getSpriteFrame(name);

  /**
   * Scrolls to the lowest unclaimed row whose level the player has reached. If there is none, scrolls to the last
   * claimed row.
   * When the player opens the page for the first time, shows the highest row before that.
   */
  private async showNextReward(): Promise<void> {
    const { fund, scroll } = this;
    if (!fund || !scroll || fund.hasOpened) {
      this.moveToUnGet(SECONDS_PER_ROW);
      return;
    }
    fund.hasOpened = true;
    this.refreshDot();
    await playSkippable(
      this,
      [
        () => scroll.scrollTo({ y: scroll.maxOffset.y }, 1),
        () => scroll.scrollTo({ y: 0 }, 1),
        () => this.items.at(-1)?.showBigRewardAmination(),
      ],
      (isSkipped) => this.moveToUnGet(isSkipped ? 0 : SECONDS_PER_ROW),
      (button) => !scroll.node.isAncestorOf(button),
    );
  }

  /**
   * Scrolls to the next reward after a delay. Without the delay, the buttons would move away while the player claims
   * several rewards.
   */
  private scrollLater(): void {
    this.timerManager?.cancel(this.scrollTimer);
    this.scrollTimer = this.delayCall(SCROLL_DELAY_SECONDS, () =>
      runAfterMove(() => this.moveToUnGet(SECONDS_PER_ROW)),
    );
  }

  private moveToUnGet(secondsPerRow: number): void {
    const { fund, scroll } = this;
    const index = [fund?.getMinUnGetIndex() ?? -1, fund?.getMaxGetedIndex() ?? -1, 0].find((each) => each >= 0) ?? 0;
    const node: Node | undefined = this.items[index]?.node;
    if (!this.isActive() || !scroll || !node) return;
    const y = Math.min(Math.abs(node.y) - node.height / 2, scroll.maxOffset.y);
    void scroll.scrollTo({ y }, (Math.abs(scroll.offset.y - y) / node.height) * secondsPerRow, 'sineOut');
  }

  private get scroll(): ScrollView | undefined {
    return this.getComponentWithName('scroll', ScrollView);
  }

  override onDestroy(): void {
    const button = this.getNodeWithName('pay_btn');
    if (button) engine.tweens.stopAllByTarget(button);
  }
}
