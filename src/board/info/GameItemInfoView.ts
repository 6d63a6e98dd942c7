import { PlayerManager } from '#data/PlayerManager';
import { Label } from '#engine/components/Label';
import { Opacity } from '#engine/components/Opacity';
import { Sprite } from '#engine/components/Sprite';
import { type Point, Rect, ZERO } from '#engine/math';
import { tween } from '#engine/Tween';
import { AudioManager } from '#framework/AudioManager';
import { Entry } from '#framework/Entry';
import { GameUtils } from '#framework/GameUtils';
import { AudioPath } from '#framework/generated/AudioPath';
import { i18nManager } from '#framework/i18nManager';
import { Logger } from '#framework/Logger';
import { ResourceType, UseType } from '#framework/ResourceDefine';
import type { BaseViewController } from '#framework/views/BaseViewController';
import { ChildView } from '#framework/views/ChildView';
import { TipsManager } from '#framework/views/TipsManager';
import { CustomBoxType, NORMAL_CHEST } from '../chest/CustomBoxDescViewController';
import { BubbleBreakEvent, ItemType } from '../items/ItemDefine';
import { ItemHelper } from '../items/ItemHelper';
import { ProduceItem } from '../items/ProduceItem';
import type { GameBoardView } from '../screen/GameBoardView';
import type { ItemDataProvider } from '../screen/ItemDataProvider';
import { DealType } from '../view/prompts/SalePromptViewController';
import { GameItemOperateButton, type OprBtnData, OprType } from './GameItemOperateButton';
import { GameItemOperateData } from './GameItemOperateData';

/** More diamonds than this are not spent without a question. */
const MANY_DIAMONDS = 200;
/** For the description, beside so many buttons. */
const TEXT_ROOM = [400, 282, 146];

type Then = (provider: ItemDataProvider) => void;

/** Tells what is selected on the board, and does with it what the player wants. */
export class GameItemInfoView extends ChildView {
  gameBoardView: GameBoardView | undefined;
  private readonly operations = new GameItemOperateData();
  private readonly operateBtns = [1, 2].map(() => new GameItemOperateButton(this, (button) => this.press(button)));
  private provider: ItemDataProvider | undefined;
  private isBoming = false;
  private shownItem = '';

  onInit(): void {
    this.operateBtns.forEach((button, index) => {
      const node = this.getNodeWithName(`operate_btn_${index + 1}`);
      if (node) button.bindNode(node);
    });
    this.operations.countdownListenerList.push((seconds) => this.onCountDown(seconds));
    this.addClickEventListenerByName('item_btn', () => this.showDetails());
    this.addEventListener(BubbleBreakEvent, ({ id }: { readonly id: string }) => {
      if (this.provider?.isBubble && this.provider.id === id) this.showInitView();
    });
    this.showInitView();
  }

  onDestroy(): void {
    this.operations.itemData = undefined;
  }

  showItemInfoView(provider: ItemDataProvider): void {
    this.provider = provider;
    this.operations.itemData = provider.item;
    this.operations.isBubble = provider.isBubble;
    this.operations.isFree = 'isFree' in provider && provider.isFree;
    this.updateView();
  }

  showInitView(): void {
    this.provider = undefined;
    this.operations.itemData = undefined;
    this.shownItem = '';
    this.setNodeActive('countdown', false);
    this.setNodeActive('no_data_hint', true);
    this.setNodeActive('item_info_container', false);
    for (const button of this.operateBtns) button.resetOprBtn();
  }

  updateView(): void {
    const row = this.provider?.item?.itemConfig;
    if (!row) {
      this.showInitView();
      return;
    }
    this.setNodeActive('no_data_hint', false);
    this.setNodeActive('item_info_container', true);
    this.write('name', i18nManager.getLabel(row.name));
    this.write('level', i18nManager.getLabel('xinxilan_dengji', [String(row.lv)]));
    this.write('describe', i18nManager.getLabel(row.describe));
    void this.showPicture(row.id);
    this.updateOprBtns();
  }

  /** Points at the buttons: the answer lies there. */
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

  getFirstOperateBtnWorldRect(): Rect {
    const shown = this.operateBtns.find(({ node }) => node?.activeInHierarchy) ?? this.operateBtns[0];
    return shown?.node?.worldBounds ?? new Rect(0, 0, 0, 0);
  }

  getItemDetailButtonWorldPosition(): Point {
    return this.getNodeWithName('item_btn')?.worldPosition ?? ZERO;
  }

  onNoviceUnlock(): void {
    this.unlock();
  }

  onNoviceSpeedUp(): void {
    this.speedUp();
  }

  private write(name: string, text: string): void {
    const label = this.getComponentWithName(name, Label);
    if (label) label.text = text;
  }

  private async showPicture(itemId: string): Promise<void> {
    if (this.shownItem === itemId) return;
    this.shownItem = itemId;
    try {
      const frame = await ItemHelper.loadItemSprite(itemId);
      const sprite = this.getComponentWithName('item_icon', Sprite);
      if (sprite && this.shownItem === itemId) sprite.spriteFrame = frame;
    } catch (error) {
      Logger.error(`The picture of item ${itemId} did not come.`, error);
    }
  }

  /** What costs something comes first, then the way to be rid of the item. */
  private updateOprBtns(): void {
    const wanted = this.chooseOperations();
    this.operateBtns.forEach((button, index) => {
      const data = wanted[index];
      if (data) button.updateView(data);
      else button.resetOprBtn();
    });
    const text = this.getNodeWithName('describe');
    if (text) text.width = TEXT_ROOM[wanted.length] ?? text.width;
  }

  private chooseOperations(): readonly OprBtnData[] {
    const data = this.operations;
    const { isFree } = data;
    if (data.canSpeedup) {
      const main = { oprType: OprType.SPEED_UP, oprValue: data.speedupPrice, cdTime: data.countdownTime, isFree };
      return isFree ? [main] : [main, ...this.leaving()];
    }
    if (data.canUnlock) {
      const isBox = data.isLockUpBox;
      const cdTime = isBox ? data.boxUnlockTime : 0;
      const main = { oprType: OprType.UNLOCK, oprValue: data.unlockPrice, cdTime, isFree: isBox || isFree };
      return main.isFree ? [main, ...this.leaving()] : [main];
    }
    return this.leaving();
  }

  private leaving(): readonly OprBtnData[] {
    const { canBeSell, canConsume, sellPrice, itemData } = this.operations;
    if (canBeSell) return [{ oprType: sellPrice > 0 ? OprType.SALE : OprType.DROP, oprValue: sellPrice }];
    if (!canConsume) return [];
    const clock = Entry.getController<{ getNoCDTimeByItemId(id: string): number }>('ClickSandClockViewController');
    const minutes = Math.floor((clock?.getNoCDTimeByItemId(itemData?.itemId ?? '') ?? 0) / 60);
    return [{ oprType: OprType.CONSUME, oprValue: minutes }];
  }

  private press({ oprBtnData }: GameItemOperateButton): void {
    const { provider, gameBoardView: board } = this;
    if (!provider || !board) return;
    const { oprType } = oprBtnData;
    if (oprType === OprType.SPEED_UP) this.speedUp();
    if (oprType === OprType.UNLOCK) this.unlock();
    if (oprType === OprType.SALE || oprType === OprType.DROP) this.sell(provider);
    if (oprType === OprType.CONSUME) {
      board.consumeItemWithProvider(provider);
      this.showInitView();
    }
  }

  private speedUp(): void {
    const finish: Then = (provider) => {
      const { item } = provider;
      const seconds = item instanceof ProduceItem ? item.curRoundCdTime : 0;
      this.gameBoardView?.speedUpItemWithProvider(provider, seconds);
      this.showItemInfoView(provider);
      Entry.getManager(AudioManager)?.playAudio(AudioPath.SFX_EXTRATIME);
    };
    this.pay(this.operations.isFree ? 0 : this.operations.speedupPrice, UseType.Quicken, DealType.SPEED_UP, finish);
  }

  private unlock(): void {
    const { isLockUpBox, isFree, unlockPrice } = this.operations;
    const finish: Then = (provider) => {
      this.gameBoardView?.unlockItemWithProvider(provider);
      if (provider.isBubble) this.showInitView();
      else this.showItemInfoView(provider);
      if (isLockUpBox) Entry.getManager(AudioManager)?.playAudio(AudioPath.SFX_OPEN);
    };
    this.pay(isLockUpBox || isFree ? 0 : unlockPrice, UseType.Unlock, DealType.UNLOCK, finish);
  }

  private sell(provider: ItemDataProvider): void {
    const finish = () => {
      this.gameBoardView?.saleItemWithProvider(provider);
      this.showInitView();
    };
    const prompt = Entry.getController('SalePromptViewController');
    if (!provider.item?.itemConfig?.saleRemind || !prompt) {
      finish();
      return;
    }
    prompt.showView({ data: provider, type: DealType.SALE, callback: finish });
  }

  private pay(price: number, use: UseType, type: DealType, then: Then): void {
    const { provider } = this;
    const wallet = PlayerManager.instance?.userData.resData;
    if (!provider || !wallet) return;
    if (price <= 0) {
      then(provider);
      return;
    }
    const spend = () => {
      if (wallet.minusResource(ResourceType.Diamond, price, use)) then(provider);
      else offerDiamonds();
    };
    const prompt = Entry.getController('SalePromptViewController');
    if (wallet.getResourceByType(ResourceType.Diamond) < price) offerDiamonds();
    else if (price > MANY_DIAMONDS && prompt) {
      if (provider.isBubble) provider.pause();
      const cancelCall = () => provider.isBubble && provider.resume();
      prompt.showView({ data: provider, type, count: price, callback: spend, cancelCall });
    } else spend();
  }

  private onCountDown(seconds: number): void {
    const shown = seconds > 0 && this.operations.canShowCountDownTimer;
    this.setNodeActive('countdown', shown);
    if (shown) this.write('countdown_time', GameUtils.formatSeconds(seconds));
    this.updateOprBtns();
  }

  private showDetails(): void {
    const row = this.provider?.item?.itemConfig;
    if (!row) return;
    if (row.isCreator === ItemType.CustomBox) {
      const type = row.id === NORMAL_CHEST ? CustomBoxType.NORMAL : CustomBoxType.RARE;
      Entry.getController<BaseViewController>('CustomBoxDescViewController')?.showView(type);
    } else Entry.getController<BaseViewController>('MergeLineViewController')?.showView(row.id);
  }
}

function offerDiamonds(): void {
  Entry.getController<{ showSYLB(): void }>('GiftPackViewController')?.showSYLB();
  TipsManager.instance?.show('tishi_nodiamond');
}
