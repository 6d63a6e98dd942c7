/*
 * Keeps the list of announcements, their pictures and their claims, and decides when the red dot
 * appears. At the start of the game it asks the server for notices, merges them into `noticeDatas`
 * by id and starts downloading their pictures. A claim is applied locally at once, while
 * `receipts` holds its id for the report to the server. The same receipts mark a notice as
 * rewarded when the server still sends it as open. The condition at the end connects the red dot
 * to the controller.
 */
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserResDataModel } from '#data/parts/UserResDataModel';
import type { SpriteFrame } from '#engine/assets/assets';
import { AssetsManager } from '#framework/assets/AssetsManager';
import { registerClass } from '#framework/classes/registry';
import { OrderType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { Logger } from '#framework/host/Logger';
import { BaseViewController } from '#framework/views/BaseViewController';
import { askServer, retryUntilAnswered } from '#net/askServer';
import { ServerConfigManager } from '#net/ServerConfigManager';
import { make } from '#schema/codec';
import { EnMid, EnNoticeState, NcTakeNoticeSchema, NsNewNoticeSchema, NsTakeNoticeSchema } from '#schema/pb';
import { Receipts } from '../Receipts';
import { NoticeData } from './NoticeData';
import type { NoticeView } from './NoticeView';

export interface NoticeOpening {
  /** True if the close button may also ask the player for permission to send reminders. */
  readonly checkSubscribe: boolean;
  /**
   * Undefined if the list is empty. `showNormalNoticeView` opens the window in that case too.
   */
  readonly noticeData: NoticeData | undefined;
}

/**
 * Loads the announcements of the publisher. The window shows the last one, and the player can claim its reward there.
 */
@registerClass('NoticeViewController')
export class NoticeViewController extends BaseViewController<NoticeView> {
  /** Announcements, sorted as the server has sent them. The window shows the last one. */
  readonly noticeDatas: NoticeData[] = [];
  /** Loaded pictures of announcements, by URL. */
  readonly noticeImageMap = new Map<string, SpriteFrame>();
  /**
   * `take` adds ids here and `requestNoticeData` looks them up. The callback is the request that
   * tells the server about one claimed notice.
   */
  private readonly receipts = new Receipts(OrderType.Notice, (id) => this.requestTakeNoticeReward(id));

  get userResData(): UserResDataModel | undefined {
    return PlayerManager.instance?.userResData;
  }

  get canShowView(): boolean {
    return this.isLevelValid() && !ServerConfigManager.isInReview;
  }

  /**
   * New notices are appended, so the last element is the one that arrived last. Undefined if none
   * has been loaded.
   */
  get firstNotice(): NoticeData | undefined {
    return this.noticeDatas.at(-1);
  }

  override onInit(): void {
    this.receipts.startReporting('NoticeViewController');
  }

  override onGameStart(): void {
    void retryUntilAnswered(
      'The notices',
      async () => {
        await this.requestNoticeData();
        // Runs after the request, because the red dot depends on the loaded list. A rejected
        // request skips this line.
        this.updateNoticeRedDot();
      },
      () => this.canShowView,
    );
  }

  isLevelValid(): boolean {
    // The required level itself is enough. Without a player, level 1 is assumed.
    return (PlayerManager.instance?.userData.level ?? 1) >= packNumber('noticeLevel');
  }

  hasNoticeReward(): boolean {
    // The comparison with false matters: without a notice the expression is undefined, and `!`
    // would turn that into a reward. Older notices with unclaimed rewards do not count.
    return this.canShowView && this.firstNotice?.isRewarded() === false;
  }

  updateNoticeRedDot(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Notice]);
  }

  showNormalNoticeView(checkSubscribe: boolean): void {
    this.showView({ checkSubscribe, noticeData: this.firstNotice } satisfies NoticeOpening);
  }

  async requestNoticeData(): Promise<void> {
    const { notices } = await askServer(EnMid.MID_NC_NEW_NOTICE, NsNewNoticeSchema);
    for (const record of notices) {
      // Keeps the existing object for a known id, so a repeated request neither duplicates a
      // notice nor resets a claimed one. `NoticeView` also relies on this, as it compares notices
      // by identity. Changed texts of a known notice are therefore not taken over.
      if (!this.noticeDatas.some(({ id }) => id === record.id)) {
        const notice = new NoticeData().initWithPbData(record);
        if (this.receipts.has(notice.id)) notice.state = EnNoticeState.N_STATE_REWARDED;
        this.noticeDatas.push(notice);
      }
      // Not awaited, and errors are caught here, so a missing picture can't make the whole request
      // fail and be repeated.
      if (record.bgImg)
        this.loadRemoteImage(record.bgImg).catch((error) => Logger.info("Can't load the picture of a notice.", error));
    }
    // Uses the states sent by the server, not those in `noticeDatas`. A notice that was claimed
    // here but is still open on the server therefore stays among the offered ids.
    const open = notices.filter(({ state }) => state !== EnNoticeState.N_STATE_REWARDED);
    this.receipts.updateOffered(open.map(({ id }) => id));
  }

  requestTakeNoticeReward(noticeId: string): Promise<unknown> {
    return askServer(make(NcTakeNoticeSchema, { noticeId }), NsTakeNoticeSchema);
  }

  /** Claims the reward of an announcement. */
  take(notice: NoticeData): void {
    if (notice.isRewarded()) return;
    // Set before anything is granted, so a second tap returns at the check above. The rewards do
    // not wait for an answer from the server.
    notice.state = EnNoticeState.N_STATE_REWARDED;
    this.receipts.add(notice.id);
    FunctionsUtils.takeAndSyncPbRewards(notice.rewards, GetType.Notice);
    FunctionsUtils.showFullScreenRewardViewWithPbData(notice.rewards);
    trackEvent('CollectNotice', { notice_id: notice.id });
    this.updateNoticeRedDot();
  }

  async loadRemoteImage(url: string): Promise<void> {
    if (this.noticeImageMap.has(url)) return;
    // Without a frame nothing is stored, so a later call tries again. Calls that overlap both
    // download, because the map knows finished pictures only.
    const frame = await Entry.getManager(AssetsManager)?.loadRemoteSpriteFrameAsync(url);
    if (frame) this.noticeImageMap.set(url, frame);
  }
}

// Registered when the module loads. The controller is looked up inside the function, as it may not
// exist yet, and without it there is no red dot.
RedDotManager.setCondition(
  RedDotType.Notice,
  () => Entry.getController('NoticeViewController')?.hasNoticeReward() ?? false,
);
