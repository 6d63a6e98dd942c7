import { applyStoreCards } from '#common/pay/applyStoreCards';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import { registerClass } from '#framework/classes/registry';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { Logger } from '#framework/host/Logger';
import { PrefUtils } from '#framework/host/PrefUtils';
import { BaseViewController } from '#framework/views/BaseViewController';
import { blockInput } from '#framework/views/blockInput';
import { showAndWait } from '#framework/views/showAndWait';
import { TipsManager } from '#framework/views/TipsManager';
import { askServer, requestGrant, retryUntilAnswered } from '#net/askServer';
import { make } from '#schema/codec';
import { type EmailData, EnMid, EnRewardType, NcTakeEmailSchema, NsEmailListSchema, type RewardItem } from '#schema/pb';
import { Receipts } from '../Receipts';
import { MailData } from './MailData';
import { MailDataKey, MailState } from './MailDefine';
import type { MailView } from './MailView';

/** Number that analytics uses for card boxes from mails. */
const MAIL_SOURCE = 4;

/**
 * Loads the player's mails and claims their rewards. If the server has listed a mail since the start of the game, the
 * player can claim it without a connection. `Receipts` prevents a second reward for the same mail.
 */
@registerClass('MailViewController')
export class MailViewController extends BaseViewController<MailView> {
  mailDatas: MailData[] = [];
  /**
   * Ids of mails that the server has listed since the start of the game. For other mails, the game asks the server
   * before a claim, because another device may have claimed them.
   */
  private readonly offeredIds = new Set<string>();
  private readonly receipts = new Receipts(OrderType.Mail, (id) => this.rewardMail({ id }));
  private runningRequest: Promise<void> | undefined;
  /**
   * Number of times that the game was started or resumed. Each time, the mails are requested again, and retries of the
   * previous request end.
   */
  private visits = 0;

  get userResData(): UserResDataModel | undefined {
    return PlayerManager.instance?.userResData;
  }

  override onInit(): void {
    this.receipts.startReporting('MailViewController');
  }

  override onGameStart(): void {
    this.deserialization();
    this.requestUntilAnswered();
  }

  override onAppEnterForeground(): void {
    this.requestUntilAnswered();
  }

  /** Updates the mails from the server. Returns false if that fails. Then the mails stay unchanged. */
  async updateMail(): Promise<boolean> {
    try {
      await this.requestMailDatas();
      this.updateMailRedDot();
      return true;
    } catch (error) {
      Logger.warn("Can't load the mails from the server.", error);
      return false;
    }
  }

  /** Loads the mails, and opens a new one if there is one. Resolves when the player has closed it. */
  async openNewMail(): Promise<void> {
    const known = new Set(this.mailDatas.map(({ id }) => id));
    if (!(await this.updateMail())) return;
    const newMail = this.mailDatas.find((mail) => mail.isSealed() && !known.has(mail.id));
    if (newMail) await showAndWait(Entry.getController('MailDetailViewController'), newMail);
  }

  /** Requests the list of mails. While a request is running, returns its promise instead. */
  requestMailDatas(): Promise<void> {
    this.runningRequest ??= askServer(EnMid.MID_NC_EMAIL_LIST, NsEmailListSchema)
      .then(({ emails }) => this.merge(emails))
      .finally(() => {
        this.runningRequest = undefined;
      });
    return this.runningRequest;
  }

  getMailData(id: string): MailData | undefined {
    return this.mailDatas.find((mail) => mail.id === id);
  }

  /**
   * Returns the next unopened mail. Searches from the mail `id` to the end of the list, then from the start of the
   * list.
   */
  findNextMailData(id: string): MailData | undefined {
    const at = this.mailDatas.findIndex((mail) => mail.id === id);
    if (at < 0) return undefined;
    return [...this.mailDatas.slice(at), ...this.mailDatas.slice(0, at)].find((mail) => mail.isSealed());
  }

  sortMailData(): void {
    this.mailDatas.sort((a, b) => a.state - b.state || b.initTime - a.initTime);
  }

  updateMailView(): void {
    if (!this.view?.isValid()) return;
    this.sortMailData();
    this.view.refresh();
  }

  /** Marks a mail as opened. If it has no rewards, marks it as claimed at once. */
  openMail(mail: MailData): void {
    if (mail.isSealed()) {
      mail.state = mail.rewards.length ? MailState.READ : MailState.REWARD;
      if (mail.isReward()) {
        this.receipts.add(mail.id);
        PlayerManager.sync();
      }
      this.serialization();
    }
    this.updateMailView();
  }

  /**
   * Claims the rewards of the mails. Returns false if the game must first update the mails from the server, but that
   * fails.
   */
  async claimMails(mails: readonly MailData[]): Promise<boolean> {
    const isKnown = mails.every((mail) => mail.isReward() || this.offeredIds.has(mail.id));
    if (!isKnown && !(await blockInput(() => this.updateMail()))) {
      TipsManager.instance?.show('UI_wlyc');
      return false;
    }
    const rewards = this.grantRewards(mails.filter((mail) => !mail.isReward()));
    this.updateMailView();
    this.updateMailRedDot();
    FunctionsUtils.showFullScreenRewardViewWithPbData(rewards);
    return true;
  }

  rewardAllMail(): Promise<boolean> {
    return this.claimMails(this.mailDatas);
  }

  /** Tells the server that a mail was claimed. The response can contain special cards, such as a VIP card. */
  async rewardMail({ id }: Pick<MailData, 'id'>): Promise<void> {
    applyStoreCards(await requestGrant(make(NcTakeEmailSchema, { emailId: id })));
  }

  deleteMailData(mail: MailData): void {
    this.mailDatas = this.mailDatas.filter((each) => each !== mail);
    this.updateMailView();
  }

  deleteAllRewardMailData(): void {
    this.mailDatas = this.mailDatas.filter((mail) => !mail.isReward());
    this.updateMailView();
  }

  serialization(): void {
    PrefUtils.setString(this.cacheKey, JSON.stringify(this.mailDatas));
  }

  /**
   * Loads the mails from the device. Mails of old versions have no player id, so the first player who starts the new
   * version gets them.
   */
  deserialization(): void {
    const own = PrefUtils.getString(this.cacheKey);
    const mails = readMails(own || PrefUtils.getString(MailDataKey));
    PrefUtils.clearData(MailDataKey);
    this.mailDatas = mails.filter((mail) => mail.isValid());
  }

  getMailRedDotVisible(): boolean {
    return this.mailDatas.some((mail) => !mail.isReward());
  }

  updateMailRedDot(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Email]);
  }

  private requestUntilAnswered(): void {
    const visit = ++this.visits;
    const ask = async () => {
      await this.requestMailDatas();
      this.updateMailRedDot();
    };
    void retryUntilAnswered('The mails', ask, () => visit === this.visits);
  }

  private get cacheKey(): string {
    return `${MailDataKey}_${PlayerManager.instance?.userData.userId ?? ''}`;
  }

  /** Grants the rewards, marks the mails as claimed, and saves both in one step. */
  private grantRewards(mails: readonly MailData[]): readonly RewardItem[] {
    for (const mail of mails) {
      mail.state = MailState.REWARD;
      this.receipts.add(mail.id);
    }
    const rewards = mails.flatMap((mail) => mail.rewards);
    FunctionsUtils.takeAndSyncPbRewards(rewards, GetType.Mail);
    this.serialization();
    for (const { type, itemId, amount } of rewards) {
      if (type === EnRewardType.REWARD_TYPE_MERGE_ITEM)
        Entry.getController('CardController')?.trackCardBoxGet(itemId, MAIL_SOURCE, amount);
    }
    return rewards;
  }

  private merge(emails: readonly EmailData[]): void {
    const ids = emails.map(({ id }) => id);
    for (const record of emails) {
      const known = this.getMailData(record.id);
      const mail = known ?? MailData.received(record);
      if (!known) this.mailDatas.push(mail);
      // If the save does not contain the claim, the mail can be claimed again.
      if (mail.isReward()) mail.state = mail.rewards.length ? MailState.READ : MailState.INIT;
    }
    // The server may list a mail only once. So an unlisted mail counts as claimed only if the save says so.
    for (const mail of this.mailDatas) if (this.receipts.has(mail.id)) mail.state = MailState.REWARD;
    for (const id of ids) this.offeredIds.add(id);
    this.receipts.updateOffered(ids);
    this.sortMailData();
  }
}

function readMails(text: string): MailData[] {
  if (!text) return [];
  try {
    const records: unknown = JSON.parse(text);
    if (Array.isArray(records)) return records.flatMap((record) => MailData.fromStorage(record) ?? []);
    Logger.warn('The stored mails are no array.');
  } catch (error) {
    Logger.warn("Can't read the stored mails.", error);
  }
  return [];
}

RedDotManager.setCondition(
  RedDotType.Email,
  () => Entry.getController('MailViewController')?.getMailRedDotVisible() ?? false,
);
