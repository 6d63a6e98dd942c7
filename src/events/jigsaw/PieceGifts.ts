import { playerLevel } from '#activity/playerLevel';
import { claimFromServer, isInSave } from '#common/rewards/serverRewards';
import { JigsawModel } from '#config/generated/models';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import { PromiseError } from '#framework/async/PromiseError';
import { EventName, ShareType } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { Logger } from '#framework/host/Logger';
import { i18nManager } from '#framework/texts/i18nManager';
import { showLoadingDuring } from '#framework/views/showLoadingDuring';
import { TipsManager } from '#framework/views/TipsManager';
import { askServer } from '#net/askServer';
import { buildSettings } from '#platform/buildSettings';
import { type OpenedLink, openedLinks } from '#platform/openedLinks';
import { EnErrorCode } from '#schema/apiMsg';
import { make } from '#schema/codec';
import {
  EnJigsawExchangeType,
  type JigsawExchangeRecord,
  NcGetJigsawExchangeRecordSchema,
  NcGiveJigsawSchema,
  NcReceiveJigsawSchema,
  NcSearchReceiveJigsawSchema,
  NsGetJigsawExchangeRecordSchema,
  NsGiveJigsawSchema,
  NsReceiveJigsawSchema,
  NsSearchReceiveJigsawSchema,
} from '#schema/pb';
import { findGiftRefusalText, isServerFault } from '#social/launch/findGiftRefusalText';
import { GiftLinks } from '#social/launch/GiftLinks';
import { GiftSender } from '#social/launch/GiftSender';
import type { JigsawController } from './JigsawController';

/** The ID of a gift ends with the ID of the event run, which begins at this index. */
const RUN_ID_START = 16;
const SHARE_PICTURE_URL = `${buildSettings.shareHost}/ormelMerge/wxshare/jigsaw/jigsaw`;

const LEVEL_TOO_LOW = 'UI_JIGSAW_GOTO_UPLEVEL';
const EVENT_OVER = 'activity_offline';

const showMessage = (text: string) => TipsManager.instance?.show(text);
const refusalText = (code: number | undefined): string =>
  code === EnErrorCode.CODE_ACTIVITY_END ? EVENT_OVER : (findGiftRefusalText(code) ?? 'UI_JIGSAW_SLOW_BIG');

/** Sends unused pieces to friends as links. Only one friend can claim each piece. */
export class PieceGifts {
  private readonly links = new GiftLinks('jigsaw', (link) => this.showGift(link));
  /** Ends when the last claim of a received piece has ended. */
  private lastClaim = Promise.resolve();
  readonly sender = new GiftSender({
    name: 'jigsaw',
    countSpares: (point) => this.rules.countOf(Number(point)),
    loadOpenGifts: (point) => showLoadingDuring(this.findOpenGifts(Number(point))),
    refusalTexts: { [EnErrorCode.CODE_ACTIVITY_END]: EVENT_OVER },
  });

  constructor(private readonly rules: JigsawController) {}

  /**
   * Returns the ID of a gift to share. Only creates a gift if all others with this piece were shared. If that fails, tells
   * the player and returns undefined.
   */
  async give(point: number): Promise<string | undefined> {
    const recordId = await this.sender.findOrCreate(String(point), () => this.createGift(point));
    if (!recordId) dispatch(EventName.UPDATE_JIGSAW);
    return recordId;
  }

  private async createGift(point: number): Promise<string | undefined> {
    const message = make(NcGiveJigsawSchema, { jigsawId: point, activityId: this.run });
    const request = () => claimFromServer(message, NsGiveJigsawSchema, GetType.Jigsaw);
    const recordId = await this.sender.create(String(point), request);
    if (!recordId) return undefined;
    this.rules.report('puzzle_send', point);
    PlayerManager.sync();
    return recordId;
  }

  /** Opens the platform's window to share the link. The same link can be shared several times. */
  async share(point: number, recordId: string): Promise<void> {
    const title =
      JigsawModel.modelsArray.find((row) => row.point === point)?.shareSentence || i18nManager.getLabel('jigsaw_share');
    const message = {
      title,
      imageUrl: `${SHARE_PICTURE_URL}${point}.jpg`,
      query: `recordId=${recordId}&point=${point}&activity=jigsaw`,
    };
    await this.sender.share(String(point), recordId, message, ShareType.JIGSAW);
    dispatch(EventName.UPDATE_JIGSAW);
  }

  /** Opens the gifts in all links that the player has opened. */
  async openLinks(): Promise<void> {
    if (this.rules.isActivityOpen) this.links.restoreListed(this.run);
    const { all } = this.links;
    if (this.rules.levelCanShow) return this.links.open(all);
    // Otherwise, a player who reaches the level after the event would read that the event is over.
    for (const { query } of all) openedLinks.postponeGift(query.recordId ?? '');
  }

  /** Opens the gifts in all links, except for those that the player could not claim because of the level. */
  openNewLinks(): Promise<void> {
    this.links.restoreListed(this.run);
    return this.links.open(this.links.all.filter(({ isPostponed }) => !isPostponed));
  }

  /** Claims a received piece. If the server does not respond or is closed, the link is kept for another attempt. */
  receive(recordId: string): Promise<void> {
    this.lastClaim = this.claim(recordId);
    return this.lastClaim;
  }

  private async claim(recordId: string): Promise<void> {
    const message = make(NcReceiveJigsawSchema, { recordId, activityId: this.run });
    const claim = await claimFromServer(message, NsReceiveJigsawSchema, GetType.Jigsaw);
    const isGranted = claim.outcome === 'granted' || isInSave(claim);
    const isRefused = claim.outcome === 'refused' && !isServerFault(claim.code);
    if (isGranted || isRefused) openedLinks.removeGift(recordId);
    showMessage(isGranted ? 'tishi_collect' : isRefused ? refusalText(claim.code) : 'UI_wlyc');
  }

  /** Returns the list of sent or received pieces, or undefined if the request failed. */
  async requestRecords(exchangeType: EnJigsawExchangeType): Promise<readonly JigsawExchangeRecord[] | undefined> {
    const message = make(NcGetJigsawExchangeRecordSchema, { activityId: Number(this.run), exchangeType });
    try {
      return (await askServer(message, NsGetJigsawExchangeRecordSchema)).list;
    } catch (error) {
      Logger.warn('The list of sent or received pieces could not be loaded.', error);
      return undefined;
    }
  }

  /** Returns the IDs of all gifts with this piece that nobody has claimed, or undefined if the request failed. */
  private async findOpenGifts(point: number): Promise<readonly string[] | undefined> {
    const records = await this.requestRecords(EnJigsawExchangeType.JIGSAW_EXCHANGE_GIVE);
    return records?.filter(({ jigsawId, uid }) => jigsawId === point && !uid).map(({ recordId }) => recordId);
  }

  private async hasReceived(recordId: string): Promise<boolean> {
    const records = await this.requestRecords(EnJigsawExchangeType.JIGSAW_EXCHANGE_RECEIVE);
    return records?.some((each) => each.recordId === recordId) ?? false;
  }

  private get run(): string {
    return String(this.rules.activity?.id ?? '');
  }

  private async showGift({ query, isPostponed }: OpenedLink): Promise<void> {
    const { recordId = '', point = '' } = query;
    const refusal = await this.findRefusal(recordId);
    if (refusal === undefined) {
      await Entry.getController('GiveJigsawViewController')?.showReceived(Number.parseInt(point, 10) || 0, recordId);
      // The window claims the piece when it closes.
      await this.lastClaim;
      return;
    }
    // The player may have tapped a postponed link weeks ago.
    const isOldNews = isPostponed && [LEVEL_TOO_LOW, EVENT_OVER].includes(refusal);
    if (refusal && !isOldNews) showMessage(refusal);
    if (refusal === LEVEL_TOO_LOW) openedLinks.postponeGift(recordId);
    else if (refusal === EVENT_OVER) this.links.removeUnlisted(recordId, recordId.slice(RUN_ID_START));
    else openedLinks.removeGift(recordId);
  }

  /**
   * Returns undefined if the gift can be offered to the player. Otherwise returns the key of the message for the
   * player, or '' for the player's own link.
   */
  private async findRefusal(recordId: string): Promise<string | undefined> {
    if (!this.rules.isActivityOpen || recordId.slice(RUN_ID_START) !== this.run) return EVENT_OVER;
    const message = make(NcSearchReceiveJigsawSchema, { recordId, activityId: this.run });
    try {
      const found = await askServer(message, NsSearchReceiveJigsawSchema);
      if (found.uid === PlayerManager.instance?.userData.userId) return '';
      if (found.status) return (await this.hasReceived(recordId)) ? 'gift_is_yours' : 'UI_JIGSAW_SLOW_BIG';
    } catch (error) {
      // Refuses the gift only if the error contains a reason. After other errors, the gift can still be offered, and
      // the claim may fail later.
      Logger.warn(`The state of the gift ${recordId} could not be loaded.`, error);
      const code = error instanceof PromiseError ? error.code : undefined;
      if (code === EnErrorCode.CODE_ACTIVITY_END || findGiftRefusalText(code)) return refusalText(code);
    }
    return playerLevel() < this.rules.playLevel ? LEVEL_TOO_LOW : undefined;
  }
}
