import { countDown, type Playable } from '#activity/kit/widgets/countDown';
import { registerPopup, type WindowPopup } from '#activity/popups/Popup';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { viewController } from '#framework/classes/decorators';
import { registerClass } from '#framework/classes/registry';
import { type EventParameters, trackEvent } from '#framework/hooks/trackEvent';
import { TickManager } from '#framework/time/TickManager';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import type { SeenFlag } from './SeenFlag';

export interface HelpWindow {
  /** Folder of the window's prefab. Create the prefab with `rulePage` or `cardRules` (content/prefabs/kit). */
  readonly folder: string;
  /** Remembers whether the player has seen the window. Until then, its pictures appear one after another. */
  readonly seenFlag: SeenFlag;
  /** Seconds for each picture. 0.5 by default. */
  readonly secondsPerPicture?: number;
  /**
   * Called when the player has tapped the button and the window has closed. By default, the button only closes the
   * window.
   */
  readonly go?: () => void;
  /** Returns false to hide the button. By default, a button with `go` is hidden after the end of `run`. */
  readonly canGo?: () => boolean;
  /** Parameters of the analytics event "rule_open". */
  readonly report?: () => EventParameters;
  readonly onClosed?: () => void;
  /** Event run for the window's title and countdown. */
  readonly run?: () => Playable | undefined;
  /** Set this to open the window automatically until the player has seen it. `name` must be in popups/flows.ts. */
  readonly popup?: Omit<WindowPopup, 'view'> & { readonly name: string };
}

/** Argument for `showView` if the event's page is already open. The button of the window is then hidden. */
export const STAY = 'stay';

/** Controller of a help window with small pictures and a few words. */
export abstract class HelpWindowController extends BaseViewController {}

/** Creates the classes of a help window: `name`, such as "XRuleView", and its controller "XRuleViewController". */
export function registerHelpWindow(name: string, page: HelpWindow): void {
  const controller = `${name}Controller`;
  registerClass(name)(
    class extends RulePageView {
      protected readonly page = page;
    },
  );
  viewController(controller)(class extends HelpWindowController {});
  const { popup, seenFlag } = page;
  if (!popup) return;
  registerPopup(popup.name, {
    isInvitation: () => true,
    getEndTime: () => page.run?.()?.endOpenTime ?? Number.POSITIVE_INFINITY,
    ...popup,
    view: controller,
    isDue: () => !seenFlag.isSeen && popup.isDue(),
  });
}

abstract class RulePageView extends BaseView {
  protected abstract readonly page: HelpWindow;

  override viewPrefabDirectory(): string {
    return this.page.folder;
  }

  override onInit(): void {
    const { go, run } = this.page;
    // After the end of `run`, the button is hidden, except if it only closes the window.
    const { canGo = () => !go || !run || (run()?.endOpenTime ?? 0) > TickManager.timestamp } = this.page;
    this.addClickEventListenerByName('all_mask', () => this.showAllOrClose());
    this.addClickEventListenerByName('go_btn', () => this.leave(go));
    countDown(this, run?.());
    const { activityName } = run?.() ?? {};
    if (activityName) this.setText('title_label', activityName);
    if (!canGo()) this.closeOnAnyTap();
    if (!this.page.seenFlag.isSeen) this.setPictureScale(0);
  }

  override onOpen(how?: unknown): void {
    const { report } = this.page;
    if (report) trackEvent('rule_open', report());
    if (how === STAY) this.closeOnAnyTap();
  }

  override onOpenAnimationComplete(): void {
    const { secondsPerPicture = 0.5, seenFlag } = this.page;
    if (seenFlag.isSeen) return;
    this.steps.forEach((step, index) => {
      const isLast = index === this.steps.length - 1;
      tween(step)
        .delay(secondsPerPicture * index)
        .to(secondsPerPicture, { scale: 1 }, { easing: 'backOut' })
        .call(() => isLast && seenFlag.mark())
        .start();
    });
  }

  override onClose(): void {
    this.page.onClosed?.();
  }

  private get steps(): readonly Node[] {
    return this.getNodeWithName('nodes')?.children ?? [];
  }

  /** Hides the button, and lets the mask receive all taps, also those on the pictures. */
  private closeOnAnyTap(): void {
    this.setNodeActive('go_btn', false);
    this.setNodeActive('tap_hint', true);
    const mask = this.getNodeWithName('all_mask');
    if (mask) mask.siblingIndex = Number.MAX_SAFE_INTEGER;
  }

  /** Shows all pictures at once. If the player has seen them before, closes the window. */
  private showAllOrClose(): void {
    if (this.page.seenFlag.isSeen) {
      this.leave();
      return;
    }
    this.page.seenFlag.mark();
    this.setPictureScale(1);
  }

  private leave(then?: () => void): void {
    this.page.seenFlag.mark();
    this.viewController?.hideView(then);
  }

  private setPictureScale(scale: 0 | 1): void {
    for (const step of this.steps) {
      engine.tweens.stopAllByTarget(step);
      step.scale = scale;
    }
  }
}
