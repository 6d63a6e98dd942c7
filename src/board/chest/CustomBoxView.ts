/*
 * Lets the player pick one of three cards and hands the chosen item to the caller. `onOpen()`
 * resets the window and shows the offers that the chest already stores; without stored offers, the
 * cards lie face down under the mask until the opening animation ends, and then new offers are
 * drawn, stored in the chest and turned over. Selecting a card only remembers its index, and the
 * item is created when the choice is confirmed. `hasChosen` connects confirming with closing: it
 * blocks a second confirmation, and `onClose()` reports it to the caller.
 */
import { Sprite } from '#engine/components/Sprite';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { i18nManager } from '#framework/texts/i18nManager';
import { BaseView } from '#framework/views/BaseView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { TipsManager } from '#framework/views/TipsManager';
import { SelectGroup } from '#framework/widgets/SelectGroup';
import { CustomBoxItem } from '../items/CustomBoxItem';
import { ItemInitialState } from '../items/ItemDefine';
import { ItemFactory } from '../items/ItemFactory';
import { ItemHelper } from '../items/ItemHelper';
import { getOrderManager } from '../orders';
import { BoardController } from '../registry/BoardController';
import { BornResult } from '../rules/BornResult';
import type { ChestOptions } from './CustomBoxViewController';
import { drawOffers } from './drawOffers';

const CHOICES = [0, 1, 2] as const;
const TURN_SECONDS = 0.3;

/** Returns the ids of the items that the orders of the current board need. */
function getNeededItems(): readonly string[] {
  // The comparison with undefined lets a board type of 0 count as a board. Without a board or an
  // order manager the list is empty, so no card gets the "wanted" mark.
  const board = BoardController.curBoardType;
  return (board !== undefined && getOrderManager()?.getAllNeedItemIds(board)) || [];
}

/**
 * The window in which the player chooses one of three items from a chest. A chest that was opened before offers the
 * same items again.
 */
@registerClass('CustomBoxView')
export class CustomBoxView extends BaseView {
  private params: ChestOptions | undefined;
  private hasChosen = false;
  /**
   * Index of the selected card, or -1 while none is selected.
   */
  private selectedIndex = -1;

  override viewPrefabDirectory(): string {
    return 'remote/-views/custombox';
  }

  override onInit(): void {
    const group = this.getComponentWithName('Layout', SelectGroup);
    if (group) group.selectIndexChanged = (_group, index) => this.select(index);
    this.addClickEventListenerByName('ok_btn', () => this.confirmChoice());
    this.addClickEventListenerByName('no_btn', () => this.viewController?.hideView());
  }

  override onOpen(params: ChestOptions): void {
    this.params = params;
    this.hasChosen = false;
    this.selectedIndex = -1;
    this.setText('title_label', i18nManager.getLabel(params.grid.item?.itemConfig?.name ?? ''));
    this.setNodeActive('ok_btn', false);
    const leaveButton = this.getNodeWithName('no_btn');
    // `select()` moves this button aside, so it has to return to the middle for a chest without a
    // selection.
    if (leaveButton) leaveButton.x = 0;
    const offers = this.chest?.selectedItems ?? [];
    for (const choice of CHOICES) this.showChoice(choice, offers.length > 0);
    if (offers.length) this.showOffers(offers);
    this.setNodeActive('mask', !offers.length);
  }

  override onOpenAnimationComplete(): void {
    const { chest } = this;
    // Drawing again for a chest that has shown its offers would replace the stored ones.
    if (!chest || chest.hasShow) return;
    chest.selectedItems = drawOffers(chest.itemId ?? '', getNeededItems());
    this.showOffers(chest.selectedItems);
    // The cards start after 0.3, 0.4 and 0.5 seconds and need 0.6 seconds to turn, so the mask
    // goes after about 1.1 seconds, when the last card is open.
    void Promise.all(CHOICES.map((choice) => this.turnChoice(choice))).then(() => this.setNodeActive('mask', false));
  }

  /** Tells the caller whether the player has chosen an item. */
  override onClose(): void {
    const { params, hasChosen } = this;
    // Cleared before the callback, so that another close can't report a second time.
    this.params = undefined;
    params?.onClosed(hasChosen);
  }

  private get chest(): CustomBoxItem | undefined {
    const item = this.params?.grid.item;
    return item instanceof CustomBoxItem ? item : undefined;
  }

  private findPart(choice: number, name: string): Node | undefined {
    return this.getNodeWithName(`choice_${choice}`)?.find(name);
  }

  private showChoice(choice: number, open: boolean): void {
    const [back, show] = [this.findPart(choice, 'back'), this.findPart(choice, 'show')];
    if (!back || !show) return;
    back.active = !open;
    back.scaleX = 1;
    show.active = open;
    // A closed card starts with a width of 0, because `turnChoice()` widens it to 1.
    show.scaleX = open ? 1 : 0;
    const frame = this.findPart(choice, 'selected');
    if (frame) frame.active = false;
  }

  private showOffers(ids: readonly string[]): void {
    const needed = getNeededItems();
    ids.forEach((id, choice) => {
      const mark = this.findPart(choice, 'wanted');
      if (mark) mark.active = needed.includes(id);
      const sprite = this.findPart(choice, 'item')?.getComponent(Sprite);
      if (sprite) void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(id));
    });
  }

  private async turnChoice(choice: number): Promise<void> {
    const [back, show] = [this.findPart(choice, 'back'), this.findPart(choice, 'show')];
    if (!back || !show) return;
    await tween(back)
      .delay(TURN_SECONDS + choice * 0.1)
      .to(TURN_SECONDS, { scaleX: 0 })
      .finished();
    // The sides are swapped while both have a width of 0, so the change can't be seen.
    back.active = false;
    show.active = true;
    await tween(show).to(TURN_SECONDS, { scaleX: 1 }).finished();
  }

  private select(index: number): void {
    const button = this.getNodeWithName('ok_btn');
    // Only the first selection animates the buttons. Later ones find "ok" active and just change
    // the index.
    if (button && !button.active) {
      button.active = true;
      button.scale = 0;
      tween(button).to(0.5, { scale: 1 }, { easing: 'backOut' }).start();
      const leaveButton = this.getNodeWithName('no_btn');
      // Moves the "no" button aside to make space for the "ok" button.
      if (leaveButton) tween(leaveButton).to(0.2, { x: -button.x }, { easing: 'quadOut' }).start();
    }
    this.selectedIndex = index;
  }

  private confirmChoice(): void {
    if (this.hasChosen) return;
    // With no selection the index is -1, which finds no id, so the player gets a tip and the
    // window stays open.
    const id = this.chest?.selectedItems[this.selectedIndex];
    const { params } = this;
    if (!id || !params) {
      TipsManager.instance?.show('no_select_item');
      return;
    }
    const item = ItemFactory.createItem(id);
    ItemHelper.handleItemInitialState(item, ItemInitialState.Normal);
    // Must be set before `hideView()`, because `onClose()` passes this value to the caller.
    this.hasChosen = true;
    params.onChosen(BornResult.success.setDisappear(true).setChooseItem(item).setBornGrid(params.grid));
    this.viewController?.hideView();
  }
}
