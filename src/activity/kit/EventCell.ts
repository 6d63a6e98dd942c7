import { BoardController } from '#board/registry/BoardController';
import { type Point, Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import type { BoardType } from '#framework/BoardType';
import { Entry } from '#framework/Entry';
import { nextFramePromise } from '#framework/GameUtils';
import type {} from '#shell/status/StatusBarViewController';
import { TaskView } from '#tasks/bar/TaskView';
import { TemplateCell } from '#tasks/bar/TemplateCell';
import { AnimationType, MidAutumnGetItemAnimation } from '../entrances/MidAutumnGetItemAnimation';
import { countDown, type Playable } from './countDown';

const NOWHERE = new Rect(0, 0, 0, 0);

interface Flight {
  /** Its picture takes the place of the template's "sprite". */
  readonly itemId?: string;
  readonly sound?: boolean;
  readonly type?: AnimationType;
}

/** A live event among the orders: it counts down to the event's end, opens its page, and catches what was won for it. */
export abstract class EventCell extends TemplateCell {
  /** Set by the bar that shows it. */
  boardType: BoardType | undefined;
  /** An event without a run of the server's says by itself until when it can be played. */
  protected abstract get rules(): { readonly activity: Playable | undefined } | undefined;
  protected abstract openPage(): void;
  /** Everything that it tells; also when the player scrolls back to it. */
  protected abstract refresh(): void;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.addClickEventListenerByName('click_btn', () => this.openPage());
    this.refresh();
  }

  override getViewRect(): Rect {
    return this.getNodeWithName('click_btn')?.worldBounds ?? NOWHERE;
  }

  /** What a guide points at. */
  getGuideRect(): Rect {
    return this.getNodeWithName('guid_huangguang')?.worldBounds ?? this.getViewRect();
  }

  override showView(): void {
    super.showView();
    this.refresh();
  }

  /** What is won flies to the bar over the board that is played, not to the others as well. */
  protected get isOverBoardInPlay(): boolean {
    return this.boardType === undefined || this.boardType === BoardController.curBoardType;
  }

  /** Before something flies to it: it may stand before the orders, out of sight. */
  async scrollIntoView(): Promise<void> {
    await TaskView.instantiate?.showCell(this);
  }

  /** Something won flies into the cell: an instance of one of its own templates. Ends when it has arrived. */
  protected async animateArrival(
    thing: string,
    from: Point,
    { itemId = '', sound = false, type = AnimationType.MID_AUTUMN_ANIMATION }: Flight = {},
  ): Promise<void> {
    // Whoever has won it goes on first.
    await nextFramePromise();
    await this.scrollIntoView();
    const template = this.getPrefabWithName(thing);
    const sky = Entry.getController('StatusBarViewController');
    if (!template || !sky || !this.isValid()) return;
    const node = instantiate(template);
    const flight = new MidAutumnGetItemAnimation(this);
    flight.type = type;
    flight.bindNode(node);
    sky.showAnimationNode(node);
    await flight.showAnimationParam({
      itemId,
      start: from,
      target: this.boundNode.worldPosition,
      showAudio: sound,
    });
  }
}
