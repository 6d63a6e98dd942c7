import type { Activity } from '#activity/Activity';
import type {} from '#activity/ActivityManager';
import { goToEventCell } from '#activity/kit/eventEntrances';
import { isInMainModule } from '#activity/playerLocation';
import { noteClosed } from '#activity/popups/closedInvitations';
import { registerPopup } from '#activity/popups/Popup';
import { showRewards } from '#common/rewards/showRewards';
import { unsentPlay } from '#data/sync/unsentPlay';
import type { Rect } from '#engine/math';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { EventName } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { dispatch } from '#framework/hooks/EventManager';
import { trackEvent } from '#framework/hooks/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { Clock } from '#framework/widgets/Clock';
import type { EnActivityType, RewardItem } from '#schema/pb';
import type { SeenFlag } from './SeenFlag';

/**
 * Content that the window shows during or after the event. The window can open automatically while `isDue()` is true
 * and the player has not seen this content.
 */
interface WindowContent {
  isDue(): boolean;
  readonly seenFlag: SeenFlag;
  /**
   * Values for nodes of the page, by node name: texts for labels, or true and false to show and hide a node. The
   * function can also change the page itself.
   */
  readonly getNodeValues?: (page: BaseView) => Readonly<Record<string, number | string | boolean>>;
}

interface Invitation extends WindowContent {
  /**
   * When this content counts as seen: when it is shown ('opening'), when the window closes ('closing', the default), or
   * when the player has entered the event from the window ('entering').
   */
  readonly seenAfter?: 'opening' | 'closing' | 'entering';
  /**
   * Called when the player has entered the event from the window, and the window has closed. By default,
   * `goToEventCell` is called.
   */
  readonly go?: () => void;
  /** True to hide the close button while the event can be played. */
  readonly hidesCloseButton?: boolean;
  /**
   * True to enter the event automatically if it starts while the window is open, unless `onShown` has started a
   * tutorial.
   */
  readonly entersAutomatically?: true;
}

interface EndContent extends WindowContent {
  /**
   * Grants the rewards that are still due, in one synchronous step. Called when the window closes. The rewards are
   * shown afterwards.
   */
  readonly grantRewards?: () => readonly RewardItem[];
  /** True to show this content instead of the invitation if the event ends while the window is open. */
  readonly replacesInvitation?: true;
}

export interface OpeningPage {
  /** Folder of the window's prefab. Create the prefab with `eventWindow` (content/prefabs/kit). */
  readonly folder: string;
  readonly event: EnActivityType;
  /** Name of this automatic window in popups/flows.ts. */
  readonly popup: string;
  /** Name of an analytics event that is sent each time the window opens. */
  readonly report?: string;
  /** Called before the window opens automatically. */
  readonly beforeOpening?: () => void;
  /**
   * Shown while the event can be played. Before that, the window counts down to the start, and then changes
   * automatically.
   */
  readonly invitation?: Invitation;
  /** Shown after the end of play. */
  readonly endContent?: EndContent;
  /**
   * Called when the opening animation has ended and the event can be played. Return true if this function has started a
   * tutorial.
   */
  readonly onShown?: () => unknown;
  /**
   * Called when the window closes, except before the start of the event. `isOver` is true if the window showed the
   * content for the end of the event.
   */
  readonly onClosed?: (isOver: boolean) => void;
}

/** Controller of the window that introduces a live event, and can show its results at the end. */
export abstract class OpeningPageController extends BaseViewController<OpeningPageView> {
  /**
   * Area of the button that enters the event, in world coordinates. Used for tutorials. undefined if the window is
   * closed.
   */
  getGoButtonRect(): Rect | undefined {
    return this.isViewVisible ? this.view?.getNodeWithName('goto_btn')?.visibleWorldBounds : undefined;
  }

  /** Enters the event, as a tap on the button does. For tutorials that point at this button. */
  enter(): void {
    if (this.isViewVisible) this.view?.enter();
  }
}

/** Creates the classes of the window: `name`, such as "XOpenView", and its controller "XOpenViewController". */
export function registerOpeningPage(name: string, page: OpeningPage): void {
  const controller = `${name}Controller`;
  registerClass(name)(
    class extends OpeningPageView {
      protected readonly page = page;
    },
  );
  viewController(controller)(class extends OpeningPageController {});
  const isDue = (content: WindowContent | undefined) =>
    content !== undefined && !content.seenFlag.isSeen && content.isDue();
  const run = () => Entry.getManager('ActivityManager')?.getActivityByType(page.event);
  registerPopup(page.popup, {
    view: controller,
    // After a window about the end of an event, the flow can continue, so that another event can invite the player.
    get flowAction() {
      return isDue(page.endContent) ? 'goOnWhenClosed' : 'endWhenClosed';
    },
    isInvitation: () => !isDue(page.endContent),
    getEndTime: () => (isDue(page.endContent) ? run()?.offlineTime : run()?.endOpenTime) ?? 0,
    isDue: () => isInMainModule() && (isDue(page.invitation) || isDue(page.endContent)),
    open() {
      page.beforeOpening?.();
      Entry.getControllerByName(controller, OpeningPageController)?.showView();
    },
  });
}

type State = 'soon' | 'open' | 'over';

const NODES_BY_STATE: Readonly<Record<State, readonly string[]>> = {
  soon: ['soon_layer'],
  open: ['open_layer', 'goto_btn'],
  over: ['off_line_layer'],
};

abstract class OpeningPageView extends BaseView {
  protected abstract readonly page: OpeningPage;
  private clock: Clock | undefined;
  private state: State = 'open';
  private hasEntered = false;
  private hasStartedWhileOpen = false;

  override viewPrefabDirectory(): string {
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
      // Without content for the end of the event, the window closes.
      if (state === 'open' && !page.endContent && this.run?.isOpenCanPlay() !== true) {
        this.viewController?.hideView();
        return;
      }
      if (state !== 'soon' && !page.endContent?.replacesInvitation) return;
      this.showCurrentState();
      if (this.state === state) return;
      this.hasStartedWhileOpen = this.state === 'open';
      if (!this.isOpening) this.onOpenAnimationComplete();
    });
  }

  override onOpen(): void {
    this.hasEntered = false;
    this.hasStartedWhileOpen = false;
    if (this.page.report) trackEvent(this.page.report);
    this.showCurrentState();
  }

  override onOpenAnimationComplete(): void {
    if (this.state !== 'open') return;
    const isGuided = this.page.onShown?.() === true;
    if (this.hasStartedWhileOpen && this.page.invitation?.entersAutomatically && !isGuided) this.enter();
  }

  override onClose(): void {
    const { invitation, endContent, onClosed } = this.page;
    const { state, viewController } = this;
    if (state === 'open' && viewController) noteClosed(viewController);
    if (state === 'open' && (this.hasEntered || invitation?.seenAfter !== 'entering')) invitation?.seenFlag.mark();
    const rewards = state === 'over' ? unsentPlay.ignoreDuring(() => endContent?.grantRewards?.() ?? []) : [];
    if (rewards.length) void showRewards(rewards);
    if (state === 'soon') return;
    onClosed?.(state === 'over');
    // Closing the window can change which entrances are visible.
    dispatch(EventName.UPDATE_BUTTONS);
  }

  enter(): void {
    this.hasEntered = true;
    const { invitation, event } = this.page;
    this.viewController?.hideView(invitation?.go ?? (() => goToEventCell(event)));
  }

  private showCurrentState(): void {
    const { run, page } = this;
    this.state = run?.isOnlineButNotOpen() ? 'soon' : run?.isOpenCanPlay() || !page.endContent ? 'open' : 'over';
    for (const [state, nodes] of Object.entries(NODES_BY_STATE)) {
      for (const name of nodes) this.setNodeActive(name, state === this.state);
    }
    this.setNodeActive('close_btn', this.state !== 'open' || !page.invitation?.hidesCloseButton);
    if (this.state === 'open' && page.invitation?.seenAfter === 'opening') page.invitation.seenFlag.mark();
    this.clock?.setTimeOutByWhatTime((this.state === 'soon' ? run?.startOpenTime : run?.endOpenTime) ?? 0);
    const content = { soon: undefined, open: page.invitation, over: page.endContent }[this.state];
    for (const [name, value] of Object.entries(content?.getNodeValues?.(this) ?? {})) {
      if (typeof value === 'boolean') this.setNodeActive(name, value);
      else this.setText(name, value);
    }
    if (this.state === 'over') page.endContent?.seenFlag.mark();
  }

  private get run(): Activity | undefined {
    return Entry.getManager('ActivityManager')?.getActivityByType(this.page.event);
  }
}
