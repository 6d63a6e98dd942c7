import { ActivityManager } from '#activity/ActivityManager';
import { claimFromServer, isInSave } from '#common/rewards/serverRewards';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { BaseController } from '#framework/classes/BaseController';
import { registerClass } from '#framework/classes/registry';
import { EventName, ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { i18nManager } from '#framework/texts/i18nManager';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { buildSettings } from '#platform/buildSettings';
import { type OpenedLink, openedLinks } from '#platform/openedLinks';
import { PlatformManager } from '#platform/PlatformManager';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnJigsawExchangeType,
  NcGiveCardSchema,
  NcReceiveCardSchema,
  NsGiveCardSchema,
  NsReceiveCardSchema,
} from '#schema/pb';
import type { ShowOptions } from '#social/launch/AppRouter';
import { findGiftRefusalText, isServerFault } from '#social/launch/findGiftRefusalText';
import { GiftLinks } from '#social/launch/GiftLinks';
import { GiftSender } from '#social/launch/GiftSender';
import { CardController } from '../CardController';
import { CardHelper } from '../CardHelper';
import { watchNewCard } from '../cardRequests';
import type { CardData } from '../records/CardData';
import type { UserCardDataModel } from '../UserCardDataModel';
import { eventIdOf, isEventOpen, openGiftsOf } from './giftRecords';
import { RetryPauses } from './RetryPauses';

export type GiveResult = { readonly success: true; readonly recordId: string } | { readonly success: false };
export type ReceiveResult =
  | { readonly success: true; readonly cardId: string }
  /** Error code of the server, or -1 if there was no response. With -1, the gift may still be available. */
  | { readonly success: false; readonly err: number };

const GIVEN = EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE;
const NO_RESPONSE = -1;
const CONNECTION_TEXT = 'UI_wlyc';
const SEASON_OVER = 'card_season_offline';
/** Text keys of temporary reasons why the player can't claim a card. The game tries its link again later. */
const TEMPORARY_REASONS: readonly string[] = [
  CONNECTION_TEXT,
  'TIPS_CARD_RECEIVE_LIMIT',
  'TIPS_CARD_GROUP_LOCK',
  'UI_JIGSAW_GOTO_UPLEVEL',
];
const SHARE_PICTURE = `${buildSettings.shareHost}/ormelMerge/wxshare/card/card_share.jpg`;

/** Sends spare cards to friends as links. If the player opened the game with such a link, claims its card. */
@registerClass('CardGiveController')
export class CardGiveController extends BaseController {
  /** True if the list of given cards must be loaded again. */
  onGiveSuccess = true;
  /** True if the list of received cards must be loaded again. */
  onReceiveSuceess = true;
  private readonly links = new GiftLinks('card', ({ query, isPostponed }) => {
    const { recordId = '', cardId = '' } = query;
    return this.showReceiveView(recordId, eventIdOf(recordId), cardId, !isPostponed);
  });
  private readonly pauses = new RetryPauses();
  readonly sender = new GiftSender({
    name: 'card',
    countSpares(cardId) {
      const cards = CardController.instance;
      const card = cards?.getCardData(cardId);
      return card && cards?.canGive(card) ? card.count - 1 : 0;
    },
    async loadOpenGifts(cardId) {
      const lists = Entry.getController('ChangeListViewController');
      return (await lists?.updateList(GIVEN)) ? openGiftsOf(cardId, lists?.getListByType(GIVEN) ?? []) : undefined;
    },
    refusalTexts: { [EnErrorCode.CODE_CARD_GIVE_COUNT_OVER]: 'card_send_out' },
  });

  override onGameStart(): void {
    const events = Entry.getManager(EventManager);
    events?.addListener(EventName.ON_SHOW_CALL, (options) => void this.onReceiveCards(true, options), this);
    events?.addListener(
      EventName.ACTIVITY_OPEN_STATUS_CHANGE,
      (change) => {
        const eventId = String(change?.id);
        if (isEventOpen(eventId)) this.links.restoreListed(eventId);
      },
      this,
    );
  }

  /**
   * Removes one copy of a card from the album and creates a gift. Never rejects. If it fails, the player sees the
   * reason.
   */
  async giveCards(cardId: string, activityId: number): Promise<GiveResult> {
    const message = make(NcGiveCardSchema, { cardId, activityId: activityId || 0 });
    const recordId = await this.sender.create(cardId, async () => {
      // Set even if there is no response, because the server may have created the gift.
      this.onGiveSuccess = true;
      const claim = await claimFromServer(message, NsGiveCardSchema, GetType.CardGive);
      const isLimitReached = claim.outcome === 'refused' && claim.code === EnErrorCode.CODE_CARD_GIVE_COUNT_OVER;
      if (isLimitReached && this.save) this.save.shareNumber = packNumber('cardGiftsADay');
      return claim;
    });
    if (!recordId) return { success: false };
    if (this.save) this.save.shareNumber += 1;
    this.reportCardChange('card_present', cardId);
    PlayerManager.sync();
    return { success: true, recordId };
  }

  /** Shares the link of a gift. Resolves when the player has shared it or has closed the window for sharing. */
  async shareJigsaw(recordId: string, card: CardData | undefined): Promise<void> {
    if (!card) return;
    const album = i18nManager.getLabel(card.isMainCard() ? 'card_album_main' : 'card_album_season');
    const name = `${card.configData?.showId ?? ''}${i18nManager.getLabel(card.name)}`;
    const title = i18nManager.getLabel('card_gift_share', [album, name]);
    const query = `recordId=${recordId}&activity=card&cardId=${card.id}`;
    await this.sender.share(card.id, recordId, { title, imageUrl: SHARE_PICTURE, query }, ShareType.GiveCaed);
  }

  /**
   * Opens the gifts in all links that the player has opened, except for those that can't be claimed yet. Also tries failed
   * claims again, because the player may have opened the same link again. WeChat does not tell.
   */
  async onReceiveCards(isOnShow: boolean, options?: ShowOptions): Promise<void> {
    const { platform } = PlatformManager.instance;
    if (platform?.platformType() === PLATFORM_TYPE.BYTEDANCE) {
      const { recordId = '', cardId = '' } = (isOnShow ? options?.query : platform.getLaunchQuery()) ?? {};
      const link = { activity_id: eventIdOf(recordId), record_id: recordId, is_on_show: isOnShow, card_d: cardId };
      trackEvent('tt_receive_card_test', link);
    }
    await this.links.open(this.claimableGifts);
  }

  /**
   * Claims a gift and shows its card. Resolves when its window has closed.
   * `isByPlayer` is false if the game itself tries a postponed link again.
   */
  async showReceiveView(recordId: string, activityId: string, cardId: string, isByPlayer = true): Promise<void> {
    const refusal = this.findReasonAgainstClaim(activityId, cardId);
    const result = refusal ? undefined : await this.receiveCard(recordId, isByPlayer);
    if (result?.success) {
      openedLinks.removeGift(recordId);
      Entry.getController('MarketViewController')?.hideView();
      return showAndWait(Entry.getController('GetCardViewController'), { cardId: result.cardId, isFromList: false });
    }
    const reason = refusal ?? this.reasonOfRefusal(recordId, result?.err);
    const isTemporary = TEMPORARY_REASONS.includes(reason);
    if (isTemporary) openedLinks.postponeGift(recordId);
    else if (reason === SEASON_OVER) this.links.removeUnlisted(recordId, activityId);
    else openedLinks.removeGift(recordId);
    if (result) this.pauses.begin(recordId);
    if (isByPlayer || !isTemporary) TipsManager.instance?.show(reason);
  }

  /** Links whose card the game can try to claim now without a tap of the player. */
  get dueGifts(): readonly OpenedLink[] {
    return this.claimableGifts.filter(({ query }) => !this.pauses.isRunning(query.recordId ?? ''));
  }

  private get claimableGifts(): readonly OpenedLink[] {
    return this.links.all.filter(({ isPostponed, query: { recordId = '', cardId = '' } }) => {
      const refusal = isPostponed && this.findReasonAgainstClaim(eventIdOf(recordId), cardId);
      return !refusal || !TEMPORARY_REASONS.includes(refusal);
    });
  }

  openDueGifts(): Promise<void> {
    return this.links.open(this.dueGifts);
  }

  /** Asks the server for the card of a gift. Never rejects. */
  async receiveCard(recordId: string, isByPlayer = true): Promise<ReceiveResult> {
    const message = make(NcReceiveCardSchema, { recordId });
    // The server refuses with this code if the player has taken the card before, even if that response was lost.
    const taken = [EnErrorCode.CODE_GOT_REWARD];
    const findNewCard = watchNewCard();
    const claim = await claimFromServer(message, NsReceiveCardSchema, GetType.CardGive, taken, isByPlayer);
    const cardId = claim.outcome === 'granted' ? claim.content.cardId : isInSave(claim) && findNewCard();
    if (!cardId) return { success: false, err: claim.outcome === 'refused' ? claim.code : NO_RESPONSE };
    if (this.save) this.save.receiveNumber += 1;
    this.onReceiveSuceess = true;
    this.reportCardChange('card_Receive', cardId, { present_uid: PlayerManager.instance?.userData.userId ?? '' });
    PlayerManager.sync();
    return { success: true, cardId };
  }

  getActivityIsCanPlay(activityId: string): boolean {
    return isEventOpen(activityId);
  }

  private get save(): UserCardDataModel | undefined {
    return CardController.instance?.userCardData;
  }

  private reasonOfRefusal(recordId: string, code = NO_RESPONSE): string {
    if (code === NO_RESPONSE || isServerFault(code)) return CONNECTION_TEXT;
    if (code === EnErrorCode.CODE_CARD_RECEIVE_COUNT_OVER) return 'TIPS_CARD_RECEIVE_LIMIT';
    const isOwn = recordId.startsWith(`${PlayerManager.instance?.userData.userId}-`);
    return findGiftRefusalText(code, isOwn) ?? 'UI_CARD_SLOW_BIG';
  }

  private findReasonAgainstClaim(activityId: string, cardId: string): string | undefined {
    const cards = CardController.instance;
    if ((this.save?.receiveNumber ?? 0) >= packNumber('cardsTakenADay')) return 'TIPS_CARD_RECEIVE_LIMIT';
    const group = cards?.getGroupData(cards.getCardData(cardId)?.groupId ?? '');
    if (group && !CardHelper.isGroupOpen(group)) return 'TIPS_CARD_GROUP_LOCK';
    if (!cards?.levelOk) return 'UI_JIGSAW_GOTO_UPLEVEL';
    if (this.getActivityIsCanPlay(activityId)) return undefined;
    // Without the list of events, it is unknown if the season is over.
    return ActivityManager.data ? SEASON_OVER : CONNECTION_TEXT;
  }

  private reportCardChange(event: string, cardId: string, more: Readonly<Record<string, string>> = {}): void {
    const card = CardController.instance?.getCardData(cardId);
    if (!card) return;
    const { groupId, count } = card;
    Entry.getManager(EventManager)?.dispatchEvent(EventName.CARD_VIEW_UPDATE, { groupId, cardId });
    trackEvent(event, { card_id: cardId, card_num: count, cardgroup_belong: groupId, ...more });
  }
}
