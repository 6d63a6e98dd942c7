import { FunctionsUtils } from '#common/rewards/FunctionsUtils';
import { showRewards } from '#common/rewards/showRewards';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { PlayerManager } from '#data/PlayerManager';
import type { UserReturningDataModel } from '#data/parts/UserReturningDataModel';
import { registerClass } from '#framework/classes/registry';
import { trackEvent } from '#framework/hooks/trackEvent';
import { PrefUtils } from '#framework/host/PrefUtils';
import { TickManager } from '#framework/time/TickManager';
import { BaseViewController } from '#framework/views/BaseViewController';
import { showAndWait } from '#framework/views/showAndWait';
import type { RewardItem } from '#schema/pb';
import { playerLevel } from '../playerLevel';
import type { ReturningView } from './ReturningView';

export enum ReturningOpenType {
  /** Opened automatically at the start of the game. */
  GameStart = 1,
  /** Opened after an offer of energy. */
  Energy = 2,
  Entrance = 3,
}

export interface ReturningOpening {
  readonly type: ReturningOpenType;
  /** Called when the window has closed. */
  readonly call?: () => void;
}

const DAY_SECONDS = 24 * 3600;
const SHOWN_KEY = 'returning_show';

/** Rules of the welcome gifts for players who were away: seven gifts, one on each day that they play. */
@registerClass('ReturningViewController')
export class ReturningViewController extends BaseViewController<ReturningView> {
  /** Rewards of the seven days, as IDs of bundles in the table "propss". */
  readonly sginInRewards = ['230523', '230524', '230525', '230526', '230527', '230528', '230529'] as const;

  /** Seconds that a player must have been away to get the gifts. */
  get canReturnTime(): number {
    return packNumber('returningAfterDays') * DAY_SECONDS;
  }

  get canReturnLevel(): number {
    return packNumber('returningLevel');
  }

  get returningData(): UserReturningDataModel | undefined {
    return PlayerManager.instance?.userData.returningData;
  }

  /** True if the window has opened today after an offer of energy. */
  get showFirstOnDay(): boolean {
    return PrefUtils.getBool(SHOWN_KEY);
  }

  set showFirstOnDay(shown: boolean) {
    PrefUtils.setBool(SHOWN_KEY, shown);
  }

  override onGameStart(): void {
    if (this.isInitiate()) this.report('show');
  }

  isInitiate(): boolean {
    return this.returningData?.initiate ?? false;
  }

  getSigninedToday(): boolean {
    return TickManager.isTimeToday(this.returningData?.signinTime ?? 0);
  }

  canShowView(): boolean {
    return this.isInitiate() && !this.getSigninedToday();
  }

  isFinishThisRound(): boolean {
    return (this.returningData?.signinDays ?? this.sginInRewards.length) >= this.sginInRewards.length;
  }

  getIsCanBeginNewRound(): boolean {
    const away = TickManager.timestamp - this.lastLogin;
    return away >= this.canReturnTime && playerLevel() >= this.canReturnLevel && !this.isInitiate();
  }

  /**
   * Starts a new round of daily gifts if the player can get one, or ends a completed round. Call this only at the start
   * of a new day, before `loginTime` is updated.
   */
  tryBeginNewRound(): void {
    const data = this.returningData;
    if (!data) return;
    if (this.getIsCanBeginNewRound()) {
      Object.assign(data, { signinDays: 0, signinTime: this.lastLogin, initiate: true });
    } else if (this.isFinishThisRound()) data.initiate = false;
  }

  getOffLineDays(): number {
    const away = TickManager.timestamp - (this.returningData?.signinTime ?? 0);
    return Math.max(0, Math.floor(away / DAY_SECONDS) - 1);
  }

  getRewardByIndex(index: number): RewardItem[] {
    return FunctionsUtils.convertConfigPropsToPbDatas(this.sginInRewards[index] ?? '');
  }

  /** True if the gift of this day can be claimed now. */
  isNext(index: number): boolean {
    return index === this.returningData?.signinDays && !this.getSigninedToday();
  }

  /** Claims the next gift. `done` is called when the reward window has closed. */
  signin(done?: () => void): void {
    const data = this.returningData;
    if (!data) return;
    const rewards = this.getRewardByIndex(data.signinDays);
    data.signinDays++;
    data.signinTime = TickManager.timestamp;
    FunctionsUtils.takePbRewards(rewards, GetType.Returning);
    void showRewards(rewards).then(done);
  }

  async tryShowViewOnGame(): Promise<void> {
    if (this.showFirstOnDay || !this.isInitiate()) return;
    this.showFirstOnDay = true;
    await showAndWait(this, { type: ReturningOpenType.Energy } satisfies ReturningOpening);
  }

  report(what: 'show' | 'open' | 'receive' | 'icon_click', more: Readonly<Record<string, string | number>> = {}): void {
    trackEvent(`welcome_back_gift_${what}`, { inactive_days: this.getOffLineDays(), ...more });
  }

  private get lastLogin(): number {
    return PlayerManager.instance?.userData.resData.loginTime ?? 0;
  }
}
