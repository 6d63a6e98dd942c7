import type { Node } from '#engine/Node';
import { Entry } from '#framework/Entry';
import { EventManager } from '#framework/hooks/EventManager';
import type { GameEvents } from '#framework/hooks/EventPayloads';
import { revealAfterLoading } from '#framework/views/revealNodes';
import type { BaseEntranceBtnData } from '../BaseEntranceBtnData';
import type { BaseButtonView } from './BaseButtonView';

/** Shows, hides and updates the four parts of one entrance. */
export class ButtonControl {
  /** Background, skeleton, picture and time, in this order. */
  readonly buttonViews: BaseButtonView[] = [];
  private data: BaseEntranceBtnData | undefined;
  private readonly listeners = new Map<keyof GameEvents, number>();

  /** Resolves when the pictures of the entrance are loaded. */
  appeared: Promise<void> = Promise.resolve();

  setData(data: BaseEntranceBtnData): void {
    this.data = data;
    for (const view of this.buttonViews) view.setData(data);
    this.appeared = this.appear();
    const guides = Entry.getManager('GuideManager');
    for (const name of data.data.guideLocations ?? []) guides?.registerGuideDataSource(name, this);
  }

  pushBtnView(view: BaseButtonView): void {
    this.buttonViews.push(view);
  }

  updateBtnVisible(): void {
    if (this.data?.isVisible()) this.show();
    else this.hide();
  }

  show(): void {
    for (const view of this.buttonViews) view.show();
    this.registerEvent();
  }

  hide(): void {
    for (const view of this.buttonViews) view.hide();
    this.unregisterEvent();
  }

  /** Sets the position in the column for all four parts. */
  updateIndex(index: number): void {
    for (const { node } of this.buttonViews) if (node && node.siblingIndex !== index) node.siblingIndex = index;
  }

  registerEvent(): void {
    this.unregisterEvent();
    for (const name of this.data?.eventNames ?? []) {
      const handle = Entry.getManager(EventManager)?.addListener(name, this.updateView, this);
      if (handle) this.listeners.set(name, handle);
    }
  }

  unregisterEvent(): void {
    for (const [name, handle] of this.listeners) Entry.getManager(EventManager)?.removeListener(name, handle);
    this.listeners.clear();
  }

  /** Node that tutorials point at. */
  shape(): Node | undefined {
    return this.buttonViews[0]?.node;
  }

  /** Shows all parts together, after their pictures are loaded. */
  private appear(): Promise<void> {
    const pictures = Promise.all(this.buttonViews.map((view) => view.whenLoaded()));
    const nodes = this.buttonViews.flatMap(({ node }) => node ?? []);
    return revealAfterLoading(pictures, nodes);
  }

  private updateView(): void {
    for (const view of this.buttonViews) view.updateView();
  }
}
