import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { nameOf } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { HeadlessGame } from './HeadlessGame';

/** Windows that this class neither opens nor closes. */
const EXCLUDED_WINDOWS = /^(Tab|CupTab|SocketTips|LoginTips|Migrate|GetCup)ViewController$/;
/** Largest number of rounds in `close`. Closing a window can open another one, which is closed in the next round. */
const MAX_ROUNDS = 5;

/** Opens windows of the game by code, without the buttons that lead to them. */
export class WindowOpener {
  readonly all: ReadonlyMap<string, BaseViewController>;
  /** Views without a mask that were already open when this object was created. They stay open. */
  private readonly permanentWindows: ReadonlySet<BaseViewController>;

  constructor(private readonly game: Pick<HeadlessGame, 'wait'>) {
    const controllers = Entry.instance?.controllers.filter((each) => each instanceof BaseViewController) ?? [];
    const isWindow = (each: BaseViewController) =>
      !(each instanceof TabBarViewController) && !EXCLUDED_WINDOWS.test(nameOf(each) ?? '');
    this.all = new Map(controllers.filter(isWindow).map((each) => [nameOf(each) ?? '', each]));
    this.permanentWindows = new Set(
      controllers.filter((each) => each.isViewVisible && !each.getView()?.viewOptions?.showMask),
    );
  }

  /** Opens a window. Returns false if it does not open, for example because it needs other data. */
  async open(name: string, arg?: unknown): Promise<boolean> {
    const window = this.all.get(name);
    if (!window || this.permanentWindows.has(window)) return false;
    let hasFailed = false;
    const attempt = (show: () => void) => {
      try {
        show();
      } catch {
        hasFailed = true;
      }
    };
    window.vm_onViewShow = (...args) => attempt(() => BaseViewController.prototype.vm_onViewShow.apply(window, args));
    attempt(() => window.showView(arg));
    await this.game.wait(1);
    const isThere = !hasFailed && window.getView()?.isActive() === true;
    // If a window could not be opened completely, closing it may fail, too.
    if (hasFailed) attempt(() => window.hideView());
    if (!isThere) await this.close();
    return isThere;
  }

  /** Closes the open windows, except for `EXCLUDED_WINDOWS` and `permanentWindows`. */
  async close(): Promise<void> {
    for (let round = 0; round < MAX_ROUNDS; round++) {
      const open = [...this.all.values()].filter((each) => each.isViewVisible && !this.permanentWindows.has(each));
      if (!open.length) return;
      for (const each of open) each.hideView();
      await this.game.wait(0.7);
    }
  }
}
