import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showLoadingDuring } from '#framework/views/showLoadingDuring';
import { TipsManager } from '#framework/views/TipsManager';
import { captureTouch } from '#framework/views/WindowRequests';
import { askServer } from '#net/askServer';
import { make } from '#schema/codec';
import {
  type CardExchangeRecord,
  EnJigsawExchangeType as List,
  NcGetCardExchangeRecordSchema,
  NsGetCardExchangeRecordSchema,
} from '#schema/pb';
import { CardController } from '../CardController';
import type { ChangeListView } from './ChangeListView';
import { isAccepted, sortGifts } from './giftRecords';

export type GiftList = List.JIGSAW_EXCHANGE_GIVE | List.JIGSAW_EXCHANGE_RECEIVE;

/** Age in seconds from which a list is loaded again. */
export const CardListRefreshTime = 10;
/** Maximum number of given cards in the list. When the list is full, each new gift removes an older one. */
const MAX_GIVEN_CARDS = 50;

/** For each list, the field of `CardGiveController` that is true if the list must be loaded again. */
const CHANGE_FLAGS = {
  [List.JIGSAW_EXCHANGE_GIVE]: 'onGiveSuccess',
  [List.JIGSAW_EXCHANGE_RECEIVE]: 'onReceiveSuceess',
} as const;

/** Opens the lists of cards that the player has given to friends and received from them. */
@registerClass('ChangeListViewController')
export class ChangeListViewController extends BaseViewController<ChangeListView> {
  readonly getListTimeMap = new Map<GiftList, number>();
  readonly mListsMap = new Map<GiftList, readonly CardExchangeRecord[]>();

  override showView(arg?: unknown, callback?: (controller: this) => void): void {
    const continueTouch = captureTouch();
    const show = () => {
      super.showView(arg, callback);
      return true;
    };
    void this.updateList(List.JIGSAW_EXCHANGE_GIVE).then((isNew) => {
      if (!isNew) TipsManager.instance?.show('UI_wlyc');
      if (!continueTouch(show)) callback?.(this);
    });
  }

  /** Loads a list from the server if it is outdated. Returns false if that fails. Then the old list stays. */
  async updateList(type: GiftList): Promise<boolean> {
    const gifts = Entry.getController('CardGiveController');
    const flag = CHANGE_FLAGS[type];
    const hasChanged = gifts?.[flag] ?? true;
    // Resets the flag before the request. So a card that is given or received during the request sets it again.
    if (gifts) gifts[flag] = false;
    const isNew = await showLoadingDuring(this.getChangeList(type, hasChanged));
    if (!isNew && hasChanged && gifts) gifts[flag] = true;
    return isNew;
  }

  async getChangeList(type: GiftList, force = false): Promise<boolean> {
    const now = TickManager.timestamp;
    const age = now - (this.getListTimeMap.get(type) ?? 0);
    if (!force && this.mListsMap.has(type) && age < CardListRefreshTime) return true;
    const list = await this.requestCardRecordDatas(type);
    if (!list) return false;
    this.getListTimeMap.set(type, now);
    this.mListsMap.set(type, list);
    return true;
  }

  getListByType(type: GiftList): readonly CardExchangeRecord[] {
    const list = this.mListsMap.get(type) ?? [];
    return type === List.JIGSAW_EXCHANGE_GIVE ? sortGifts(list) : list;
  }

  /** True if the list is full and the next gift would remove an older gift that no friend has accepted. */
  giveListFull(): boolean {
    const list = this.getListByType(List.JIGSAW_EXCHANGE_GIVE);
    const last = list.at(-1);
    return list.length >= MAX_GIVEN_CARDS && last !== undefined && !isAccepted(last);
  }

  /**
   * Asks the player for permission if the next gift would remove an older one that no friend has accepted. Returns
   * false if the player refuses, or if the list can't be loaded.
   */
  async getListFullTips(): Promise<boolean> {
    if (await this.updateList(List.JIGSAW_EXCHANGE_GIVE)) return !this.giveListFull() || this.askToRemoveLastGift();
    TipsManager.instance?.show('UI_wlyc');
    return false;
  }

  /** Requests a list from the server. Returns undefined if that fails. */
  async requestCardRecordDatas(exchangeType: GiftList): Promise<readonly CardExchangeRecord[] | undefined> {
    const message = make(NcGetCardExchangeRecordSchema, { exchangeType });
    try {
      return (await askServer(message, NsGetCardExchangeRecordSchema)).list;
    } catch (error) {
      Logger.warn("Can't load the list of gifts from the server.", error);
      return undefined;
    }
  }

  private askToRemoveLastGift(): Promise<boolean> {
    const last = this.getListByType(List.JIGSAW_EXCHANGE_GIVE).at(-1);
    const prompt = Entry.getController('CommonViewController');
    return new Promise((resolve) => {
      if (!prompt) return resolve(false);
      prompt.showView({
        tip: i18nManager.getLabel('GIVE_CARD_LIST_FLUU_TIP', [nameOf(last?.cardId ?? '')]),
        greenBtnText: 'UI_cancel',
        greenBtnCall: () => resolve(false),
        isShowRedBtn: true,
        redBtnText: 'card_give',
        redBtnCall: () => resolve(true),
        closeCall: () => resolve(false),
      });
    });
  }
}

function nameOf(cardId: string): string {
  const card = CardController.instance?.getCardData(cardId);
  const group = CardController.instance?.getGroupData(card?.groupId ?? '');
  return card && group
    ? `【${i18nManager.getLabel(group.name)}${card.configData?.showId ?? ''}】`
    : i18nManager.getLabel('card_last_given');
}
