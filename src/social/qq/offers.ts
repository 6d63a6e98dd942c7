import { registerPopup } from '#activity/popups/Popup';
import { packNumber } from '#config/packNumber';
import { GetType } from '#data/GetType';
import { Entry } from '#framework/Entry';
import { ports } from '#framework/ports';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { TipsManager } from '#framework/views/TipsManager';
import type { PlatformAction } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import { note } from '../payReward';
import { BaseQqViewController } from './BaseQqViewController';

const FROM_DESKTOP = '1023';

/** Adds an icon of the game to the desktop. The player gets the reward when they first open the game with this icon. */
@registerClass('QqCollectionViewController')
export class QqCollectionViewController extends BaseQqViewController {
  protected readonly reward = 'qqDesktop';
  protected readonly source = GetType.QQAddToDesk;
  protected override readonly patience = 1800;

  get isDone(): boolean {
    return this.player?.addToDesk ?? false;
  }

  async act(): Promise<void> {
    if (!(await this.ask('desktop'))) return;
    note({ addToDesk: true });
    this.hideView();
  }

  /** Claims the reward if the game was opened with the icon. `scene` is QQ's number for how the game was opened. */
  checkGetAddReward(scene = PlatformManager.instance.platform?.getLaunchScene()): void {
    if (scene === FROM_DESKTOP && this.player?.getAddReward === false) void this.pay({ getAddReward: true });
  }
}

/** Base class for actions whose reward is granted immediately after the action. */
abstract class QqFavour extends BaseQqViewController {
  protected abstract readonly deed: PlatformAction;
  protected abstract readonly mark: 'addToSigns' | 'addToSubscribtion';

  get isDone(): boolean {
    return this.player?.[this.mark] ?? false;
  }

  async act(): Promise<void> {
    if (await this.ask(this.deed)) this.hideView(() => this.isDone || void this.pay({ [this.mark]: true }));
  }
}

@registerClass('QqSignsViewController')
export class QqSignsViewController extends QqFavour {
  protected readonly reward = 'qqSign';
  protected readonly source = GetType.QQAddToSigns;
  protected readonly deed = 'sign';
  protected readonly mark = 'addToSigns';
  protected override readonly patience = 1200;
}

@registerClass('QqSubscribeViewController')
export class QqSubscribeViewController extends QqFavour {
  protected readonly reward = 'qqMessages';
  protected readonly source = GetType.QQSubscribe;
  protected readonly deed = 'messages';
  protected readonly mark = 'addToSubscribtion';
  protected override readonly patience = 1500;
}

/**
 * Gives a reward for sharing the game, once a day. QQ does not report whether the player has shared it, so the time
 * outside the game is measured instead.
 */
@registerClass('QqShareViewController')
export class QqShareViewController extends BaseQqViewController {
  protected readonly reward = 'qqShare';
  protected readonly source = GetType.QQAddToDesk;
  /** Unix time in seconds, from the clock of the device. */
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
    if (deviceTime() - this.leftAt < this.leastTime) TipsManager.instance?.show('share_friend_failed');
    else this.hideView(() => void this.pay({ dailyShareTime: TickManager.timestamp }));
  }

  /** Minimum seconds for sharing. It becomes shorter with each attempt. */
  private get leastTime(): number {
    if (this.shares === 1) return packNumber('firstShareTime');
    return this.shares === 2 ? packNumber('secondShareTime') : 0;
  }
}

const deviceTime = (): number => Math.floor(ports.clock.now() / 1000);

/**
 * Registers an automatic window. It opens once after the start of the game, when the player has played for some time.
 */
function opensByItself(
  task: string,
  view: 'QqCollectionViewController' | 'QqSignsViewController' | 'QqSubscribeViewController',
): void {
  let hasShown = false;
  registerPopup(task, {
    view,
    ends: 'goOnWhenClosed',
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

opensByItself('QqCollectionViewTask', 'QqCollectionViewController');
opensByItself('QqSignsViewTask', 'QqSignsViewController');
opensByItself('QqSubscribeViewTask', 'QqSubscribeViewController');

declare module '#framework/Controllers' {
  interface Controllers {
    QqCollectionViewController: QqCollectionViewController;
    QqSignsViewController: QqSignsViewController;
    QqSubscribeViewController: QqSubscribeViewController;
    QqShareViewController: QqShareViewController;
  }
}
