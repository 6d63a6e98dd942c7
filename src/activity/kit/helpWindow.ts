import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { viewController } from '#framework/decorators';
import { registerClass } from '#framework/registry';
import { TickManager } from '#framework/TickManager';
import { type EventParameters, trackEvent } from '#framework/trackEvent';
import { BaseView } from '#framework/views/BaseView';
import { BaseViewController } from '#framework/views/BaseViewController';
import { registerPopup, type WindowPopup } from '../popups/Popup';
import { countDown, type Playable } from './countDown';
import type { Seen } from './Seen';

export interface HelpWindow {
  /** Where its template lies; `rulePage` of the prefab kit makes one. */
  readonly folder: string;
  /** In each run the pictures come one after another once. */
  readonly seen: Seen;
  /** Seconds for one of them. */
  readonly pace?: number;
  /** Where its button leads, at once; else it closes the page. */
  readonly go?: () => void;
  /** False when there is nothing to go to any more: then any tap closes the page. Without this `run` tells. */
  readonly canGo?: () => boolean;
  /** What "rule_open" tells each time it opens. */
  readonly report?: () => EventParameters;
  /** It was closed, by the button or in another way. */
  readonly onClosed?: () => void;
  /** It gives the page its title, and the "clock" of its template the time. */
  readonly run?: () => Playable | undefined;
  /** It opens by itself until it was seen; `name` is its place in popups/flows.ts. */
  readonly popup?: Omit<WindowPopup, 'view'> & { readonly name: string };
}

/** Opens it over the page that it explains: any tap goes on there, and no button leads away. */
export const STAY = 'stay';

/** What a live event's rules look like, as small pictures with a few words. */
export abstract class HelpWindowController extends BaseViewController {}

/** "XRuleView" with its "XRuleViewController". */
export function registerHelpWindow(name: string, page: HelpWindow): void {
  const controller = `${name}Controller`;
  registerClass(name)(
    class extends RulePageView {
      protected readonly page = page;
    },
  );
  viewController(controller)(class extends HelpWindowController {});
  const { popup, seen } = page;
  if (!popup) return;
  registerPopup(popup.name, {
    invites: () => true,
    lasts: () => page.run?.()?.endOpenTime ?? Number.POSITIVE_INFINITY,
    ...popup,
    view: controller,
    isDue: () => !seen.isSeen && popup.isDue(),
  });
}

abstract class RulePageView extends BaseView {
  protected abstract readonly page: HelpWindow;

  viewPrefabDirectory(): string {
    return this.page.folder;
  }

  override onInit(): void {
    const { go, run } = this.page;
    // A button that only closes the page is always of use.
    const { canGo = () => !go || !run || (run()?.endOpenTime ?? 0) > TickManager.timestamp } = this.page;
    this.addClickEventListenerByName('all_mask', () => this.goOn());
    this.addClickEventListenerByName('go_btn', () => this.leave(go));
    countDown(this, run?.());
    // A page that opens by itself says of what it speaks.
    const { activityName } = run?.() ?? {};
    if (activityName) this.setText('title_label', activityName);
    if (!canGo()) this.closeAnywhere();
    if (!this.page.seen.isSeen) this.reveal(0);
  }

  override onOpen(how?: unknown): void {
    const { report } = this.page;
    if (report) trackEvent('rule_open', report());
    if (how === STAY) this.closeAnywhere();
  }

  override onOpenAnimationComplete(): void {
    const { pace = 0.5, seen } = this.page;
    if (seen.isSeen) return;
    this.steps.forEach((step, place) => {
      const isLast = place === this.steps.length - 1;
      tween(step)
        .delay(pace * place)
        .to(pace, { scale: 1 }, { easing: 'backOut' })
        .call(() => isLast && seen.mark())
        .start();
    });
  }

  override onClose(): void {
    this.page.onClosed?.();
  }

  private get steps(): readonly Node[] {
    return this.getNodeWithName('nodes')?.children ?? [];
  }

  /** No button leads on: also a tap on the pictures does. */
  private closeAnywhere(): void {
    this.setNodeActive('go_btn', false);
    this.setNodeActive('tap_hint', true);
    const mask = this.getNodeWithName('all_mask');
    if (mask) mask.siblingIndex = Number.MAX_SAFE_INTEGER;
  }

  /** The first tap brings what has not come yet, the next one closes. */
  private goOn(): void {
    if (this.page.seen.isSeen) {
      this.leave();
      return;
    }
    this.page.seen.mark();
    this.reveal(1);
  }

  private leave(then?: () => void): void {
    this.page.seen.mark();
    this.viewController?.hideView(then);
  }

  private reveal(scale: 0 | 1): void {
    for (const step of this.steps) {
      engine.tweens.stopAllByTarget(step);
      step.scale = scale;
    }
  }
}
