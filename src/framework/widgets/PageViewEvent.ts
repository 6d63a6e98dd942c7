/*
 * Attaches the page view's own touch methods to its node as capturing listeners, and detaches them
 * again. Both directions read the same list of handlers, because `off` needs the same arguments as
 * `on` to find a listener. No lifecycle method calls them, so the owner has to.
 */
import { Component } from '#engine/Component';
import { PageView } from '#engine/components/PageView';
import { component } from '#engine/metadata';
import { TouchEvent } from '#engine/Touches';

/** Lets a page view handle touches before the nodes on its pages. */
@component('PageViewEvent', { requires: [PageView] })
export class PageViewEvent extends Component {
  register(): void {
    for (const [type, listener, view] of this.handlers()) this.node.on(type, listener, view, true);
  }

  unregister(): void {
    for (const [type, listener, view] of this.handlers()) this.node.off(type, listener, view, true);
  }

  private handlers() {
    const view = this.getComponent(PageView);
    if (!view) return [];
    return [
      [TouchEvent.Start, view.onTouchBegan, view],
      [TouchEvent.Move, view.onTouchMoved, view],
      [TouchEvent.End, view.onTouchEnded, view],
      [TouchEvent.Cancel, view.onTouchCancelled, view],
    ] as const;
  }
}
