import { packNumber } from '#config/packNumber';
import { PlayerManager } from '#data/PlayerManager';
import { ResourceType, UseType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { TipsManager } from '#framework/views/TipsManager';
import { canWatchAd, getVideoManager } from '#platform/ad/rewardedVideos';
import { RewardAdSpot } from '#platform/RewardAdSpot';
import type { BaseItem } from '../items/BaseItem';
import { ProduceItem } from '../items/ProduceItem';
import type { GameBoardView } from '../screen/GameBoardView';
import { getSelectedCell, type ItemDataProvider, type MachineSelection } from '../screen/ItemDataProvider';
import { DealType } from '../view/prompts/SalePromptViewController';
import { type OprBtnData, OprType } from './GameItemOperateButton';

/** The player must confirm an action that costs more diamonds than this. */
const MANY_DIAMONDS = 200;

/** The members of the information bar that `ItemOperations` uses. */
interface InfoBar {
  readonly gameBoardView: GameBoardView | undefined;
  showItemInfoView(provider: ItemDataProvider): void;
  showInitView(): void;
}

/**
 * Runs the action of a pressed button of the information bar. The action applies to the item that was selected when the
 * button was pressed, even if the player has selected another item since then.
 */
export class ItemOperations {
  constructor(private readonly bar: InfoBar) {}

  runOperation(
    provider: ItemDataProvider,
    { oprType, oprValue = 0, isFree = false, canAdOpr = false }: OprBtnData,
  ): void {
    const price = isFree ? 0 : oprValue;
    if (oprType === OprType.SPEED_UP) this.speedUp(provider, price, canAdOpr);
    if (oprType === OprType.UNLOCK) this.unlock(provider, price, canAdOpr);
    if (oprType === OprType.SALE || oprType === OprType.DROP) this.sell(provider);
    if (oprType === OprType.CONSUME) {
      this.bar.gameBoardView?.consumeItemWithProvider(provider);
      this.bar.showInitView();
    }
    if (oprType === OprType.ACTIVITY_RES) {
      this.bar.gameBoardView?.useResourceItemWithProvider(provider);
      this.bar.showInitView();
    }
  }

  /** Finishes the work of a machine for `price` diamonds. */
  speedUpMachine(provider: MachineSelection, price: number): void {
    this.pay(provider, price, UseType.Quicken, DealType.SPEED_UP, () => {
      this.bar.gameBoardView?.layers.machine?.speedUp(provider.machineData);
      playSound(AudioPath.SFX_EXTRATIME);
      PlayerManager.sync();
    });
  }

  private speedUp(provider: ItemDataProvider, price: number, byVideo: boolean): void {
    const speedUpItem = (maxSeconds = Number.POSITIVE_INFINITY) => {
      const remainingSeconds = provider.item instanceof ProduceItem ? provider.item.curRoundCdTime : 0;
      this.bar.gameBoardView?.speedUpItemWithProvider(provider, Math.min(remainingSeconds, maxSeconds));
      // A tutorial gives only one free speed-up. After it, the next one has its normal price again.
      this.bar.showItemInfoView('isFree' in provider && !provider.isBubble ? { ...provider, isFree: false } : provider);
      playSound(AudioPath.SFX_EXTRATIME);
    };
    if (byVideo) {
      this.watchVideo(provider, RewardAdSpot.BoardItemSpeedup, () => speedUpItem(packNumber('videoSpeedup')));
    } else this.pay(provider, price, UseType.Quicken, DealType.SPEED_UP, () => speedUpItem());
  }

  private unlock(provider: ItemDataProvider, price: number, byVideo: boolean): void {
    const open = () => {
      this.bar.gameBoardView?.unlockItemWithProvider(provider);
      if (provider.isBubble) this.bar.showInitView();
      else this.bar.showItemInfoView(provider);
      if (!byVideo && price <= 0) playSound(AudioPath.SFX_OPEN);
    };
    if (byVideo) this.watchVideo(provider, RewardAdSpot.BoardItemUnlock, open);
    else this.pay(provider, price, UseType.Unlock, DealType.UNLOCK, open);
  }

  private sell(provider: ItemDataProvider): void {
    const finish = () => {
      this.bar.gameBoardView?.saleItemWithProvider(provider);
      this.bar.showInitView();
    };
    const prompt = Entry.getController('SalePromptViewController');
    if (!provider.item?.itemConfig?.saleRemind || !prompt) {
      finish();
      return;
    }
    prompt.showView({ data: provider, type: DealType.SALE, callback: ifStillThere(provider, finish) });
  }

  /**
   * Shows a rewarded video. Calls `then` if the player has watched it and the item is still there. A bubble can't burst
   * during the video.
   */
  private watchVideo(provider: ItemDataProvider, spot: RewardAdSpot, then: () => void): void {
    if (!canWatchAd(spot)) {
      TipsManager.instance?.show('ad_loading_01');
      return;
    }
    const action = ifStillThere(provider, then);
    if (provider.isBubble) provider.pause();
    getVideoManager()?.showRewardAd(spot, (watched) => {
      if (provider.isBubble) provider.resume();
      if (watched) action();
      else TipsManager.instance?.show('ad_loading_01');
    });
  }

  private pay(provider: ItemDataProvider, price: number, useType: UseType, type: DealType, then: () => void): void {
    const resources = PlayerManager.instance?.userData.resData;
    if (price <= 0 || !resources) {
      if (price <= 0) then();
      return;
    }
    const spend = ifStillThere(provider, () => {
      if (resources.minusResource(ResourceType.Diamond, price, useType)) then();
      else offerDiamonds();
    });
    const prompt = Entry.getController('SalePromptViewController');
    if (resources.getResourceByType(ResourceType.Diamond) < price) offerDiamonds();
    else if (price > MANY_DIAMONDS && prompt) {
      const cancelCall = () => provider.isBubble && provider.resume();
      prompt.showView({ data: provider, type, count: price, callback: spend, cancelCall });
      // Pauses the bubble after `showView()`, because this call can cancel an earlier prompt, which would resume the
      // bubble.
      if (provider.isBubble) provider.pause();
    } else spend();
  }
}

/**
 * Wraps `action`, so that the player doesn't pay for an item that is gone. The returned function does nothing if the
 * selected cell no longer has its item, or if the selected machine has finished its work. For a bubble, it always calls
 * `action`.
 */
function ifStillThere(provider: ItemDataProvider, action: () => void): () => void {
  const getSelectedItem = (): BaseItem | undefined => {
    if ('machineData' in provider) return provider.machineData.isWorking() ? provider.item : undefined;
    return provider.isBubble ? provider.item : getSelectedCell(provider)?.item;
  };
  const item = getSelectedItem();
  return () => {
    if (item && getSelectedItem() === item) action();
  };
}

function offerDiamonds(): void {
  Entry.getController('GiftPackViewController')?.showSYLB();
  TipsManager.instance?.show('tishi_nodiamond');
}
