import { showRewards } from '#common/rewards/showRewards';
import { unsentPlay } from '#data/unsentPlay';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/decorators';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/EventManager';
import { EventName } from '#framework/GameEnum';
import { registerClass } from '#framework/registry';
import { trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { Clock } from '#framework/widgets/Clock';
import type { EnActivityType, RewardItem } from '#schema/pb';
import type { Activity } from '../Activity';
import type {} from '../ActivityManager';
import { noteClosed } from '../popups/closedInvitations';
import { registerPopup } from '../popups/Popup';
import { isInMainModule } from '../popups/where';
import { goToEventCell } from './eventEntrances';
import type { Seen } from './Seen';

/** What the window says. It opens by itself while this is due, until it was seen. */
interface Face {
  isDue(): boolean;
  readonly seen: Seen;
  /** Fills labels of its layer; yes or no shows and hides things of it. What is more it puts into the page. */
  readonly shows?: (page: BaseView) => Readonly<Record<string, number | string | boolean>>;
}

interface Invitation extends Face {
  /** It comes back until the player has left it by its button, or only until it stood there; else closing it is enough. */
  readonly seenBy?: 'opening' | 'closing' | 'entering';
  /** Where its button leads; else to the main board. */
  readonly go?: () => void;
  /** There is no cross beside it: a tap next to the window closes it. */
  readonly hasNoCross?: boolean;
  /** Who reads of it as it begins is taken along, unless `onShown` has begun a guide. */
  readonly takesAlong?: true;
}

interface Farewell extends Face {
  /** Pays what the event still owes, in one step; the player sees it then. Comes once, however the window closes. */
  readonly pay?: () => readonly RewardItem[];
  /** Also said to whoever reads the invitation as play ends. */
  readonly endsInvitation?: true;
}

export interface OpeningPage {
  /** Where its template lies; `eventWindow` of the prefab kit makes one. */
  readonly folder: string;
  readonly event: EnActivityType;
  /** Its place in popups/flows.ts. */
  readonly popup: string;
  /** Reported each time it opens. */
  readonly report?: string;
  /** It opens by itself now. */
  readonly onComing?: () => void;
  /** The event can be played. Opened before that, the window counts down, and turns to this by itself. */
  readonly opens?: Invitation;
  /** It is over, and still shows. */
  readonly ends?: Farewell;
  /** It stands, and the player can press: the moment for a guide. True when one has begun. */
  readonly onShown?: () => unknown;
  /** `isOver`: it was closed as a farewell. */
  readonly onClosed?: (isOver: boolean) => void;
}

/** Introduces a live event, and may look back on it when it is over; it opens by itself, once for each. */
export abstract class OpeningPageController extends BaseViewController<OpeningPageView> {
  /** Nowhere as soon as it closes. */
  getGoButtonRect(): Rect | undefined {
    return this.isViewVisible ? this.view?.getNodeWithName('goto_btn')?.visibleWorldBounds : undefined;
  }

  /** What its button does; a guide that points there may come after the finger itself. */
  enter(): void {
    if (this.isViewVisible) this.view?.enter();
  }
}

/** "XOpenView" with its "XOpenViewController". */
export function registerOpeningPage(name: string, page: OpeningPage): void {
  const controller = `${name}Controller`;
  registerClass(name)(
    class extends OpeningPageView {
      protected readonly page = page;
    },
  );
  viewController(controller)(class extends OpeningPageController {});
  const isDue = (face: Face | undefined) => face !== undefined && !face.seen.isSeen && face.isDue();
  const run = () => Entry.getManager('ActivityManager')?.getActivityByType(page.event);
  registerPopup(page.popup, {
    view: controller,
    // After a farewell the next event may invite.
    get ends() {
      return isDue(page.ends) ? 'goOnWhenClosed' : 'endWhenClosed';
    },
    invites: () => !isDue(page.ends),
    lasts: () => (isDue(page.ends) ? run()?.offlineTime : run()?.endOpenTime) ?? 0,
    isDue: () => isInMainModule() && (isDue(page.opens) || isDue(page.ends)),
    open() {
      page.onComing?.();
      Entry.getControllerByName(controller, OpeningPageController)?.showView();
    },
  });
}

type State = 'soon' | 'open' | 'over';

const LAYERS: Readonly<Record<State, readonly string[]>> = {
  soon: ['soon_layer'],
  open: ['open_layer', 'goto_btn'],
  over: ['off_line_layer'],
};

abstract class OpeningPageView extends BaseView {
  protected abstract readonly page: OpeningPage;
  private clock: Clock | undefined;
  private state: State = 'open';
  private hasEntered = false;
  /** The event began while the player read of it. */
  private hasBegun = false;

  viewPrefabDirectory(): string {
    return this.page.folder;
  }

  override onInit(): void {
    const node = this.getNodeWithName('clock');
    if (node) {
      this.clock = new Clock(this);
      this.clock.bindNode(node);
    }
    this.addClickEventListenerByName('goto_btn', () => this.enter());
    this.addClickEventListenerByName('over_btn', () => this.viewController?.hideView());
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, () => {
      const { state, page } = this;
      if (!this.isActive()) return;
      // Who reads the invitation when play ends has nothing to say farewell to.
      if (state === 'open' && !page.ends && this.run?.isOpenCanPlay() !== true) {
        this.viewController?.hideView();
        return;
      }
      if (state !== 'soon' && !page.ends?.endsInvitation) return;
      this.turn();
      if (this.state === state) return;
      this.hasBegun = this.state === 'open';
      if (!this.isOpening) this.onOpenAnimationComplete();
    });
  }

  override onOpen(): void {
    this.hasEntered = false;
    this.hasBegun = false;
    if (this.page.report) trackEvent(this.page.report);
    this.turn();
  }

  override onOpenAnimationComplete(): void {
    if (this.state !== 'open') return;
    const isGuided = this.page.onShown?.() === true;
    if (this.hasBegun && this.page.opens?.takesAlong && !isGuided) this.enter();
  }

  override onClose(): void {
    const { opens, ends, onClosed } = this.page;
    const { state, viewController } = this;
    if (state === 'open' && viewController) noteClosed(viewController);
    if (state === 'open' && (this.hasEntered || opens?.seenBy !== 'entering')) opens?.seen.mark();
    const rewards = state === 'over' ? unsentPlay.ignoreDuring(() => ends?.pay?.() ?? []) : [];
    if (rewards.length) void showRewards(rewards);
    if (state === 'soon') return;
    onClosed?.(state === 'over');
    // Who has said farewell may have nothing left to come for.
    dispatch(EventName.UPDATE_BUTTONS);
  }

  enter(): void {
    this.hasEntered = true;
    const { opens, event } = this.page;
    this.viewController?.hideView(opens?.go ?? (() => goToEventCell(event)));
  }

  private turn(): void {
    const { run, page } = this;
    this.state = run?.isOnlineButNotOpen() ? 'soon' : run?.isOpenCanPlay() || !page.ends ? 'open' : 'over';
    for (const [state, nodes] of Object.entries(LAYERS)) {
      for (const name of nodes) this.setNodeActive(name, state === this.state);
    }
    this.setNodeActive('close_btn', this.state !== 'open' || !page.opens?.hasNoCross);
    if (this.state === 'open' && page.opens?.seenBy === 'opening') page.opens.seen.mark();
    this.clock?.setTimeOutByWhatTime((this.state === 'soon' ? run?.startOpenTime : run?.endOpenTime) ?? 0);
    const face = { soon: undefined, open: page.opens, over: page.ends }[this.state];
    for (const [name, value] of Object.entries(face?.shows?.(this) ?? {})) {
      if (typeof value === 'boolean') this.setNodeActive(name, value);
      else this.setText(name, value);
    }
    if (this.state === 'over') page.ends?.seen.mark();
  }

  private get run(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.page.event);
  }
}
