import { registerPopup } from '#activity/popups/Popup';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/enums/GetType';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/host/ports';
import { TickManager } from '#framework/time/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { PlatformAction } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { savePlayerFields } from '../platformRewards';
import { BaseQqViewController } from './BaseQqViewController';

const FROM_DESKTOP = '1023';

/** Adds an icon of the game to the desktop. The reward is claimed when the player opens the game with this icon. */
@registerClass('QqCollectionViewController')
export class QqCollectionViewController extends BaseQqViewController {
  protected readonly reward = 'qqDesktop';
  protected readonly source = GetType.QQAddToDesk;
  protected override readonly minPlaySeconds = 1800;

  get isDone(): boolean {
    return this.player?.addToDesk ?? false;
  }

  async act(): Promise<void> {
    if (!(await this.requestAction('desktop'))) return;
    savePlayerFields({ addToDesk: true });
    this.hideView();
  }

  /**
   * Grants the reward if the game was opened with the icon and the player has not got the reward yet. `scene` is QQ's
   * code for how the game was opened.
   */
  checkGetAddReward(scene = PlatformManager.instance.platform?.getLaunchScene()): void {
    if (scene === FROM_DESKTOP && this.player?.getAddReward === false) this.grant({ getAddReward: true });
  }
}

/** Base class for actions whose reward is claimed immediately after the action. */
abstract class ImmediateQqAction extends BaseQqViewController {
  protected abstract readonly action: PlatformAction;
  protected abstract readonly savedField: 'addToSigns' | 'addToSubscribtion';

  get isDone(): boolean {
    return this.player?.[this.savedField] ?? false;
  }

  async act(): Promise<void> {
    if (await this.requestAction(this.action))
      this.hideView(() => this.isDone || this.grant({ [this.savedField]: true }));
  }
}

@registerClass('QqSignsViewController')
export class QqSignsViewController extends ImmediateQqAction {
  protected readonly reward = 'qqSign';
  protected readonly source = GetType.QQAddToSigns;
  protected readonly action = 'sign';
  protected readonly savedField = 'addToSigns';
  protected override readonly minPlaySeconds = 1200;
}

@registerClass('QqSubscribeViewController')
export class QqSubscribeViewController extends ImmediateQqAction {
  protected readonly reward = 'qqMessages';
  protected readonly source = GetType.QQSubscribe;
  protected readonly action = 'messages';
  protected readonly savedField = 'addToSubscribtion';
  protected override readonly minPlaySeconds = 1500;
}

/**
 * Gives a reward for sharing the game, once a day. QQ does not report whether the player has shared it, so the time
 * outside the game is measured instead.
 */
@registerClass('QqShareViewController')
export class QqShareViewController extends BaseQqViewController {
  protected readonly reward = 'qqShare';
  protected readonly source = GetType.QQAddToDesk;
  /** Unix time in seconds at which the player tapped the button to share the game, from the clock of the device. */
  private leftAt = 0;
  private shares = 0;
  private isWaiting = false;

  get isDone(): boolean {
    return TickManager.isTimeToday(this.player?.dailyShareTime ?? 0);
  }

  async act(): Promise<void> {
    this.leftAt = deviceTime();
    this.shares++;
    this.isWaiting = true;
    PlatformManager.instance.platform?.shareAppMessage();
  }

  override onAppEnterForeground(): void {
    if (this.isDone || !this.isWaiting) return;
    this.isWaiting = false;
    if (deviceTime() - this.leftAt < this.minSeconds) TipsManager.instance?.show('share_friend_failed');
    else this.hideView(() => this.isDone || this.grant({ dailyShareTime: TickManager.timestamp }));
  }

  /**
   * Seconds that the player must spend outside the game. Depends on the number of attempts, and is 0 from the third
   * attempt on.
   */
  private get minSeconds(): number {
    if (this.shares === 1) return packNumber('firstShareTime');
    return this.shares === 2 ? packNumber('secondShareTime') : 0;
  }
}

const deviceTime = (): number => Math.floor(ports.clock.now() / 1000);

/**
 * Registers an automatic window. It opens at most once after each start of the game, when the player has played for
 * some time.
 */
function registerAutomaticWindow(
  task: string,
  view: 'QqCollectionViewController' | 'QqSignsViewController' | 'QqSubscribeViewController',
): void {
  let hasShown = false;
  registerPopup(task, {
    view,
    flowAction: 'goOnWhenClosed',
    isDue() {
      const offer = Entry.getController(view);
      return !hasShown && offer !== undefined && !offer.isDone && offer.isOnlineTimeEnough();
    },
    open() {
      hasShown = true;
      Entry.getController(view)?.showView();
    },
  });
}

registerAutomaticWindow('QqCollectionViewTask', 'QqCollectionViewController');
registerAutomaticWindow('QqSignsViewTask', 'QqSignsViewController');
registerAutomaticWindow('QqSubscribeViewTask', 'QqSubscribeViewController');
