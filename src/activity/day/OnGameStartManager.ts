import { PlayerManager } from '#data/PlayerManager';
import { unsentPlay } from '#data/sync/unsentPlay';
import { BaseManager } from '#framework/classes/BaseManager';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { ResourceType } from '#framework/constants/ResourceDefine';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import { ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { TimerManager } from '#framework/time/TimerManager';
import { ViewManager } from '#framework/views/ViewManager';
import { RequestList } from '#net/RequestList';
import { PLATFORM_TYPE } from '#platform/AppEnum';
import { PlatformManager } from '#platform/PlatformManager';
import { SDKManager } from '#platform/SDKManager';
import { CheckTimeoutInterpolator, ViewAutoPopupInterpolator } from '../popups/closingWatchers';
import { newDay } from './newDay';
import './ownCounters';

/** If the server sets the clock back by at most this many seconds just after midnight, the day does not start again. */
const MAX_CLOCK_CORRECTION = 60;

/** Starts a new day for the player, when the game starts and at midnight. */
@registerClass('OnGameStartManager')
export class OnGameStartManager extends BaseManager {
  private loop = 0;

  override onGameStart(): void {
    this.setAnalyticsParameters();
    const views = Entry.getManager(ViewManager);
    views?.interpolate(ViewAutoPopupInterpolator);
    views?.interpolate(CheckTimeoutInterpolator);
    Entry.getController('CircleTaskController')?.handleGameClubCache();
    this.loginTimeCount();
    this.loop ||=
      Entry.getManager(TimerManager)?.loopCallWithoutDelay(1, () => {
        this.loginTimeCount();
        this.checkMarket();
      }) ?? 0;
    SDKManager.Login.sdkCallMsg = (text) => {
      const prompt = Entry.getController('CommonViewController');
      prompt?.showTip(text, () => PlatformManager.instance.platform?.exitGame(), undefined, 'UI_confirm');
    };
  }

  /** Starts a new day for the player if the last one has ended. */
  loginTimeCount(): void {
    const resources = PlayerManager.instance?.userData.resData;
    if (resources && hasDayEnded(resources.loginTime)) unsentPlay.ignoreDuring(() => newDay.emit());
  }

  /** Requests the list of paid orders in Android apps and on QQ, because the player may have paid in another app. */
  override onAppEnterForeground(): void {
    const isQQ = PlatformManager.instance.platform?.platformType() === PLATFORM_TYPE.QQ;
    if (ports.runtime.platform !== 'ANDROID' && !isQQ) return;
    RequestList.instance.addRequest(() => void SDKManager.Pay.orders.check());
  }

  /** Dispatches an event when the card market has opened. */
  private checkMarket(): void {
    const market = Entry.getController('MarketViewController');
    if (!market || market.isMarketOnline || !market.marketIsOpen()) return;
    market.isMarketOnline = true;
    Entry.getManager(EventManager)?.dispatchEvent(EventName.MarketOnLine);
  }

  private setAnalyticsParameters(): void {
    const { Analytics } = SDKManager;
    const getAmount = (type: ResourceType) => PlayerManager.instance?.userResData.getResourceByType(type) ?? 0;
    Analytics.setCommonParameterGetter('level', () => PlayerManager.instance?.userData.playerData.level ?? 1);
    Analytics.setCommonParameterGetter('diamond', () => getAmount(ResourceType.Diamond));
    Analytics.setCommonParameterGetter('power', () => getAmount(ResourceType.Power));
    Analytics.setCommonParameterGetter('star', () => getAmount(ResourceType.Star));
    Analytics.setCommonParameterGetter('data_version', () => PlayerManager.instance?.userData.playerData.version ?? 0);
  }
}

/**
 * True if `day`, a Unix time in seconds, is not today. False if `day` is at most a minute in the future, because the
 * server may have set the clock back.
 */
function hasDayEnded(day: number): boolean {
  const isAhead = day > TickManager.timestamp && day <= TickManager.timestamp + MAX_CLOCK_CORRECTION;
  return !TickManager.isTimeToday(day) && !isAhead;
}
