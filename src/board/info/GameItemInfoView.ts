/*
 * Shows the selected board item with its texts, picture and countdown, and turns its possible
 * actions into at most three buttons. `showItemInfoView()` stores the selection and hands it to
 * `rules`, which works out the allowed actions and prices; `updateView()` then draws the bar from
 * both. While a countdown runs, `rules` reports the seconds back, which refreshes the clock and
 * the buttons. A tap goes through `press()` to `operations`, which acts on the board and can call
 * back to show the item again or clear the bar. `provider` and `rules.itemData` describe the same
 * selection, so they must change together.
 */
import { startGuide } from '#common/guides';
import { Button } from '#engine/components/Button';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { type Point, Rect, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { createInstance } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { i18nManager } from '#framework/texts/i18nManager';
import { GameUtils } from '#framework/utils/GameUtils';
import { ChildView } from '#framework/views/ChildView';
import { showPictureWhenLoaded } from '#framework/views/showPictureWhenLoaded';
import { getVideoManager } from '#platform/ad/rewardedVideos';
import { isEventBottle } from '../boardMoments';
import { CustomBoxType, NORMAL_CHEST } from '../chest/CustomBoxDescViewController';
import { explainItem } from '../items/explainItem';
import { BubbleBreakEvent, ItemType } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import type { GameBoardView } from '../screen/GameBoardView';
import type { ItemDataProvider } from '../screen/ItemDataProvider';
import type { MachinePanel } from '../screen/MachineLayer';
import { GameItemOperateButton, type OprBtnData, OprType } from './GameItemOperateButton';
import { GameItemOperateData } from './GameItemOperateData';
import { ItemOperations } from './ItemOperations';

/** Width of the description, by the number of visible buttons. */
const TEXT_WIDTHS = [400, 268, 112, 0];
/** Layout of the buttons, which are placed from right to left. Three buttons use the width `narrow`. */
const BUTTONS = { right: 254, gap: 8, width: 144, narrow: 134 } as const;

/** The information bar below the board. It shows the selected item, and buttons for what the player can do with it. */
export class GameItemInfoView extends ChildView {
  /**
   * Set from outside. `operations` reads it at the moment of an action and skips its calls to the
   * board while this is undefined.
   */
  gameBoardView: GameBoardView | undefined;
  private readonly rules = new GameItemOperateData();
  private readonly operations = new ItemOperations(this);
  /**
   * Index 0 belongs to the node `operate_btn_1` and is the rightmost button. The callback reads
   * `oprBtnData` at the time of the tap, so it runs the action shown then.
   */
  private readonly operateBtns = [1, 2, 3].map(
    () => new GameItemOperateButton(this, ({ oprBtnData }) => this.press(oprBtnData)),
  );
  private provider: ItemDataProvider | undefined;
  private machinePanel: MachinePanel | undefined;
  /**
   * True while `btnFlash()` runs, so that a second call doesn't start overlapping tweens on the
   * same buttons.
   */
  private isBoming = false;
  /**
   * Id of the item whose picture was requested last. It saves a new request on each redraw; ""
   * forces one.
   */
  private shownItemId = '';

  override onInit(): void {
    this.operateBtns.forEach((button, index) => {
      const node = this.getNodeWithName(`operate_btn_${index + 1}`);
      if (node) button.bindNode(node);
    });
    const machine = this.getNodeWithName('machine_container');
    // Without this node there is no panel, and `showMachine()` then lets a machine appear like an
    // ordinary item.
    if (machine) {
      this.machinePanel = createInstance<MachinePanel>('GameMachineInfoView', this);
      this.machinePanel?.bindNode(machine);
    }
    // Registered once for the life of the view. The setter of `rules.itemData` moves the
    // subscription from item to item, so a new selection needs no new listener here.
    this.rules.countdownListenerList.push((seconds) => this.onCountDown(seconds));
    this.addClickEventListenerByName('item_btn', () => this.showDetails());
    // Another bubble can burst while this one is selected, so the ids must match before the bar is
    // cleared.
    this.addEventListener(BubbleBreakEvent, ({ id }) => {
      if (this.provider?.isBubble && this.provider.id === id) this.showInitView();
    });
    // Redraws when no video is available, so that buttons offering one disappear. A missing video
    // manager counts as no video.
    this.addEventListener(EventName.AD_STATUS_CHANGE, () => {
      if (!getVideoManager()?.getHasVideoAd()) this.updateView();
    });
    this.addEventListener(EventName.TRY_CARD_OVERDUE, () => this.updateView());
    this.showInitView();
  }

  override onDestroy(): void {
    // The setter unregisters the countdown listener from the item. Otherwise the item could keep
    // calling a destroyed view.
    this.rules.itemData = undefined;
  }

  showItemInfoView(provider: ItemDataProvider): void {
    this.provider = provider;
    this.rules.isBubble = provider.isBubble;
    // Not every kind of selection has `isFree`; without it, the normal prices apply.
    this.rules.isFree = 'isFree' in provider && provider.isFree;
    // Must be set before `updateView()`, because `rules` decides which buttons the item gets.
    this.rules.itemData = provider.item;
    this.updateView();
    if (provider.isBubble && provider.isFree) startGuide('checkChefBubbleUnlockGuide');
  }

  showInitView(): void {
    this.provider = undefined;
    this.rules.itemData = undefined;
    this.shownItemId = '';
    this.setNodeActive('countdown', false);
    this.setNodeActive('no_data_hint', true);
    this.setNodeActive('item_info_container', false);
    this.machinePanel?.hideView();
    for (const button of this.operateBtns) button.resetOprBtn();
  }

  updateView(): void {
    const row = this.provider?.item?.itemConfig;
    if (!row) {
      this.showInitView();
      return;
    }
    this.setNodeActive('no_data_hint', false);
    // A machine with ingredients uses its own panel, so the item's texts, picture and buttons are
    // not drawn.
    if (this.showMachine()) return;
    this.setNodeActive('item_info_container', true);
    this.setText('name', i18nManager.getLabel(row.name));
    this.showPicture(row.id);
    // Disabled for the lanterns and lamps of the firefly event.
    const details = this.getComponentWithName('item_btn', Button);
    if (details) details.enabled = !isEventBottle.ask(row.id);
    this.showClock(this.rules.countdownTime);
    this.updateOprBtns();
  }

  /**
   * `seconds` is the time for the light to fade in, and again to fade out. The promise waits for
   * the scaling of the buttons, 0.15 + 0.15, and not for the light. Buttons without a node or a
   * light are skipped.
   */
  async btnFlash(seconds: number): Promise<void> {
    if (this.isBoming) return;
    this.isBoming = true;
    try {
      await Promise.all(
        this.operateBtns.map(async ({ node }) => {
          const light = node?.find('flash')?.getComponent(Opacity);
          if (!node || !light) return;
          tween(light).to(seconds, { opacity: 100 }).to(seconds, { opacity: 0 }).start();
          await tween(node).to(0.15, { scale: 1.1 }).to(0.15, { scale: 1 }).finished();
        }),
      );
    } finally {
      this.isBoming = false;
    }
  }

  /**
   * World coordinates of the first visible button. Empty if no button is visible, for example because the countdown has
   * ended.
   */
  getFirstOperateBtnWorldRect(): Rect {
    // `activeInHierarchy` also requires active parents, so a button in a hidden bar doesn't count.
    const firstButton = this.operateBtns.find(({ node }) => node?.activeInHierarchy);
    return firstButton?.node?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  getItemDetailButtonWorldPosition(): Point {
    return this.getNodeWithName('item_btn')?.visibleWorldBounds?.center ?? ZERO;
  }

  onNoviceUnlock(): void {
    this.pressFirst(OprType.UNLOCK);
  }

  onNoviceSpeedUp(): void {
    this.pressFirst(OprType.SPEED_UP);
  }

  onConsumeButtonHandle(): void {
    this.pressFirst(OprType.CONSUME);
  }

  /** Finishes the work of the selected machine for `price` diamonds. */
  onMachineSpeedUpButtonHandle(price: number): void {
    const { provider } = this;
    if (provider && 'machineData' in provider) this.operations.speedUpMachine(provider, price);
  }

  /** Shows the selected machine if it holds ingredients. Returns false for an empty machine and for other items. */
  private showMachine(): boolean {
    const { provider, machinePanel } = this;
    const machine = provider && 'machineData' in provider ? provider.machineData : undefined;
    if (!machinePanel || !machine || machine.isEmpty) {
      machinePanel?.hideView();
      return false;
    }
    machinePanel.showView(machine);
    // A time of 0 hides the countdown that an earlier selection may have left.
    this.showClock(0);
    this.setNodeActive('item_info_container', false);
    for (const button of this.operateBtns) button.resetOprBtn();
    return true;
  }

  /**
   * Acts like a tap, but without the button's own check that ignores taps just after a change.
   * Does nothing if no button has this action. If two have it, the rightmost wins: the diamond
   * price for a speed-up, but the video for an unlock.
   */
  private pressFirst(oprType: OprType): void {
    const button = this.operateBtns.find(({ oprBtnData }) => oprBtnData.oprType === oprType);
    if (button) this.press(button.oprBtnData);
  }

  private showPicture(itemId: string): void {
    if (this.shownItemId === itemId) return;
    this.shownItemId = itemId;
    const sprite = this.getComponentWithName('item_icon', Sprite);
    if (sprite) void showPictureWhenLoaded(sprite, () => ItemHelper.loadItemSprite(itemId));
  }

  private updateOprBtns(): void {
    const actions = this.chooseOperations();
    this.operateBtns.forEach((button, index) => {
      const data = actions[index];
      if (data) button.updateView(data, this.provider?.item);
      else button.resetOprBtn();
    });
    // Must follow the loop above, because only buttons that are already shown get their text
    // fitted.
    this.placeButtons(actions.length);
    this.showTexts(actions.length);
  }

  /** Shows name, level and description. With two buttons, shows only name and level. With three, shows no text. */
  private showTexts(buttons: number): void {
    const row = this.provider?.item?.itemConfig;
    if (!row) return;
    const level = i18nManager.getLabel('xinxilan_dengji', [String(row.lv)]);
    const isTight = buttons > 1;
    this.setText('level', level);
    this.setNodeActive('level', !isTight);
    // With two buttons the level moves into the description's place, and its own label is hidden.
    this.setText('describe', isTight ? level : i18nManager.getLabel(row.describe));
    const text = this.getNodeWithName('describe');
    if (text) text.width = TEXT_WIDTHS[buttons] ?? 0;
    this.setNodeActive('texts', buttons < this.operateBtns.length);
  }

  private placeButtons(count: number): void {
    const { right, gap, narrow } = BUTTONS;
    // For two buttons, the width 144 gives x = 254 - 72 = 182 and then 182 - 152 = 30. For three,
    // the width 134 gives 187, 45 and -97.
    const width = count < this.operateBtns.length ? BUTTONS.width : narrow;
    this.operateBtns.forEach(({ node }, index) => {
      if (!node) return;
      node.width = width;
      node.x = right - width / 2 - index * (width + gap);
    });
    // `updateView()` of the button has fitted the text already, but before the width was set here.
    for (const button of this.operateBtns) if (button.isActive()) button.fitText();
  }

  /**
   * Returns the actions for the buttons, from right to left. If the player can watch a video instead of paying, both
   * get a button.
   */
  private chooseOperations(): readonly OprBtnData[] {
    const { rules } = this;
    const { isFree, isLockUpBox: isBox } = rules;
    if (rules.canSpeedup) {
      const main = { oprType: OprType.SPEED_UP, oprValue: rules.speedupPrice, cdTime: rules.countdownTime, isFree };
      // A free speed-up stands alone, with neither a video nor a sale beside it.
      if (isFree) return [main];
      return [main, ...(rules.canAdSpeedUp ? [{ ...main, canAdOpr: true }] : []), ...this.chooseSaleOrUse()];
    }
    if (rules.canUnlock) {
      const cdTime = isBox ? rules.boxUnlockTime : 0;
      // A locked box costs no diamonds, so it counts as free, and its button shows the unlock time
      // instead of a price.
      const main = { oprType: OprType.UNLOCK, oprValue: rules.unlockPrice, cdTime, isFree: isBox || isFree };
      if (main.isFree) return [main, ...this.chooseSaleOrUse()];
      return rules.canAdUnlock ? [{ ...main, canAdOpr: true }, main] : [main];
    }
    return this.chooseSaleOrUse();
  }

  private chooseSaleOrUse(): readonly OprBtnData[] {
    const { canBeSell, canUse, canConsume, sellPrice, itemData } = this.rules;
    if (canBeSell) {
      // `canBeSell` has ruled out negative prices, so a price of 0 means discarding and a higher
      // one means selling.
      const sale = { oprType: sellPrice > 0 ? OprType.SALE : OprType.DROP, oprValue: sellPrice };
      return canUse ? [sale, { oprType: OprType.ACTIVITY_RES }] : [sale];
    }
    if (!canConsume) return [];
    const clock = Entry.getController('ClickSandClockViewController');
    // Seconds become whole minutes, rounded down: 150 gives 2. Without the controller the value is
    // 0.
    const minutes = Math.floor((clock?.getNoCDTimeByItemId(itemData?.itemId ?? '') ?? 0) / 60);
    return [{ oprType: OprType.CONSUME, oprValue: minutes }];
  }

  private press(data: OprBtnData): void {
    if (this.provider) this.operations.runOperation(this.provider, data);
  }

  /**
   * Rebuilds the buttons on each report, because the speed-up price depends on the remaining
   * seconds and the offer ends at 0. Name and picture stay as they are.
   */
  private onCountDown(seconds: number): void {
    this.showClock(seconds);
    this.updateOprBtns();
  }

  private showClock(seconds: number): void {
    const isShown = seconds > 0 && this.rules.canShowCountDownTimer;
    this.setNodeActive('countdown', isShown);
    if (isShown) this.setText('countdown_time', GameUtils.formatSeconds(seconds));
  }

  private showDetails(): void {
    const row = this.provider?.item?.itemConfig;
    if (!row) return;
    // Custom boxes have their own description window, where each id other than `NORMAL_CHEST`
    // counts as rare.
    if (row.isCreator === ItemType.CustomBox) {
      const type = row.id === NORMAL_CHEST ? CustomBoxType.NORMAL : CustomBoxType.RARE;
      Entry.getController('CustomBoxDescViewController')?.showView(type);
    } else explainItem(row.id);
  }
}
