import { TabBarViewController } from '#common/tabs/TabBarViewController';
import { Entry } from '#framework/Entry';
import { nameOf } from '#framework/registry';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { HeadlessGame } from './HeadlessGame';

/** What belongs to the tabs, ends the game, or shows nothing by itself. */
const EXCLUDED_WINDOWS = /^(Tab|CupTab|SocketTips|LoginTips|Migrate|GetCup)ViewController$/;
/** Some open others as they close. */
const MAX_ROUNDS = 5;

/** Opens each window of the game by itself, as if the player had found the way to it. */
export class WindowOpener {
  readonly all: ReadonlyMap<string, BaseViewController>;
  /** They stand around the room from the beginning. */
  private readonly permanentWindows: ReadonlySet<BaseViewController>;

  constructor(private readonly session: Pick<HeadlessGame, 'wait'>) {
    const controllers = Entry.instance?.controllers.filter((each) => each instanceof BaseViewController) ?? [];
    const isWindow = (each: BaseViewController) =>
      !(each instanceof TabBarViewController) && !EXCLUDED_WINDOWS.test(nameOf(each) ?? '');
    this.all = new Map(controllers.filter(isWindow).map((each) => [nameOf(each) ?? '', each]));
    this.permanentWindows = new Set(
      controllers.filter((each) => each.isViewVisible && !each.getView()?.viewOptions?.showMask),
    );
  }

  /** False when it has nothing to say today, or wants to be told what it is about. */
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
    await this.session.wait(1);
    const isThere = !hasFailed && window.getView()?.isActive() === true;
    // What it never heard it misses at its end, too.
    if (hasFailed) attempt(() => window.hideView());
    if (!isThere) await this.close();
    return isThere;
  }

  /** Whatever is open. */
  async close(): Promise<void> {
    for (let round = 0; round < MAX_ROUNDS; round++) {
      const open = [...this.all.values()].filter((each) => each.isViewVisible && !this.permanentWindows.has(each));
      if (!open.length) return;
      for (const each of open) each.hideView();
      await this.session.wait(0.7);
    }
  }
}
