/*
 * Fills one window for two purposes: asking whether to accept a commission, and showing what an
 * order wants and pays. The data passed to onOpen chooses the layout and stays in the view until
 * the window closes. A tap on the button records the answer, and onClose hands it to closeFunc, so
 * closing without that tap reports false. Reward cells and card widgets are reused when the view
 * opens again, so filling them also has to undo what an earlier order left there.
 */
import { ItemHelper } from '#board/items/ItemHelper';
import { createReward } from '#common/rewards/bundles';
import { EntrustModel } from '#config/generated/models';
import { SpriteFrame } from '#engine/assets/assets';
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { AssetHolder } from '#framework/views/AssetHolder';
import { BaseView } from '#framework/views/BaseView';
import { setLabelText } from '#framework/views/setLabelText';
import { clearPicture, showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { i18nLabel } from '#framework/widgets/i18nLabel';
import { EnRewardType } from '#schema/pb';
import { createRewardWidget, loadRewardWidgets, type RewardWidget } from '#shell/rewards/rewardWidgets';
import type { TaskReward } from '#tasks/orders/BaseTask';
import { TaskRewardType as Kind } from '#tasks/TaskInterface';
import { type DetailData, DetailType } from './EntrustDetailViewController';

@registerClass('EntrustDetailView')
export class EntrustDetailView extends BaseView<'remote/-entrust/detail/prefab/entrust_detail_view'> {
  private data: DetailData | undefined;
  private isAccepted = false;
  /**
   * Card widgets by the cell node they were created for, so that a reused cell gets its existing
   * widget instead of a second one.
   */
  private readonly cards = new Map<Node, RewardWidget>();

  override onInit(): void {
    this.addClickEventListenerByName('accept_btn', () => {
      // Set before the window is hidden, because onClose passes this value on.
      this.isAccepted = true;
      // The window is also used to show the details of an order. The button must not cancel any orders then.
      if (this.data?.type === DetailType.ACCEPT) Entry.getController('EntrustController')?.clearCatTasks();
      this.viewController?.hideView();
    });
  }

  override onOpen(data: DetailData): void {
    this.data = data;
    this.isAccepted = false;
    const { task, type } = data;
    // A DETAIL request without a task or without rewards falls back to the help layout. The check
    // also guarantees that task is defined after the early return below.
    const isDetail = type === DetailType.DETAIL && task !== undefined && task.rewardItems.length > 0;
    const row = EntrustModel.getModelById(task?.linkEntrustId ?? '');
    this.setNodeActive('detail', isDetail);
    this.setNodeActive('help', !isDetail);
    this.setLabelKey('name', isDetail ? (row?.title ?? '') : 'name_weituo_01');
    if (!isDetail) {
      this.setLabelKey('help_text', 'detail_weituo_01');
      return;
    }
    this.setLabelKey('content_text', row?.details ?? '');
    this.showItem(this.getNodeWithName('item'), task.taskItems[0]?.goodId ?? '');
    this.showRewards(task.rewardItems);
  }

  override onClose(): void {
    const { data } = this;
    // Cleared before the callback runs, so that data stored by a callback that opens this window
    // again is not erased.
    this.data = undefined;
    data?.closeFunc?.(this.isAccepted);
  }

  private setLabelKey(name: 'name' | 'help_text' | 'content_text', key: string): void {
    const words = this.getComponentWithName(name, i18nLabel);
    if (words) words.string = key;
  }

  private showRewards(rewards: readonly TaskReward[]): void {
    const container = this.getNodeWithName('reward_container');
    const template = this.getPrefabWithName('entrust_reward_item');
    // Adds cells while there are too few, and the loop below hides the surplus. With 3 cells and 2
    // rewards nothing is added, and the third cell becomes inactive.
    while (container && template && container.children.length < rewards.length)
      container.addChild(instantiate(template));
    container?.children.forEach((cell, i) => {
      const reward = rewards[i];
      cell.active = reward !== undefined;
      if (reward) this.showReward(cell, reward);
    });
  }

  private showReward(cell: Node, { type, count, goodId = '' }: TaskReward): void {
    const isItem = type === Kind.RewardGood;
    const isCard = type === Kind.RewardCard;
    const part = (name: string) => cell.child(name);
    for (const [name, isShown] of Object.entries({ item: isItem, card: isCard, content: !isItem && !isCard })) {
      const node = part(name);
      if (node) node.active = isShown;
    }
    // A count of 3 is written as 3, while a count of 1 leaves the label empty.
    setLabelText(part('count'), count > 1 ? String(count) : '');
    if (isItem) this.showItem(part('item'), goodId);
    if (isCard) void this.showCard(part('card'), goodId);
    // Items and cards load their own pictures. The other kinds share the content node: stars use
    // res_0, and the rest use res_2.
    if (isItem || isCard) return;
    const frame = cell
      .getComponent(AssetHolder)
      ?.getAssetWithName(type === Kind.RewardStar ? 'res_0' : 'res_2', SpriteFrame);
    const picture = part('content')?.getComponent(Sprite);
    if (picture && frame) picture.spriteFrame = frame;
  }

  private async showCard(cardNode: Node | undefined, id: string): Promise<void> {
    const reward = createReward(EnRewardType.REWARD_TYPE_CARD, id, 1);
    await loadRewardWidgets([reward]);
    // The cell can be destroyed while the widgets load.
    if (!cardNode?.isValid) return;
    const card = this.cards.get(cardNode) ?? createRewardWidget(reward.type, this, cardNode);
    if (!card) return;
    this.cards.set(cardNode, card);
    card.showReward(reward);
    card.boundNode.scale = 1;
    card.doNotShowTags?.();
  }

  private showItem(node: Node | undefined, id: string): void {
    const sprite = node?.getComponent(Sprite);
    if (!sprite) return;
    // Removes the picture of an earlier reward, which could otherwise stay visible until the new
    // one has loaded.
    clearPicture(sprite);
    void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(id));
  }
}
