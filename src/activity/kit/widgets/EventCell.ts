import { AnimationType, MidAutumnGetItemAnimation } from '#activity/entrances/MidAutumnGetItemAnimation';
import { BoardController } from '#board/registry/BoardController';
import { type Point, Rect } from '#engine/math';
import { instantiate } from '#engine/prefab/instantiate';
import type { BoardType } from '#framework/constants/BoardType';
import { Entry } from '#framework/Entry';
import { nextFramePromise } from '#framework/utils/GameUtils';
import type {} from '#shell/status/StatusBarViewController';
import { TaskView } from '#tasks/bar/TaskView';
import { TemplateCell } from '#tasks/bar/TemplateCell';
import { countDown, type Playable } from './countDown';

const EMPTY_AREA = new Rect(0, 0, 0, 0);

interface ArrivalOptions {
  /**
   * ID of the item whose picture is animated (only with `MID_AUTUMN_ANIMATION`). By default, the template's own picture
   * is animated.
   */
  readonly itemId?: string;
  readonly sound?: boolean;
  readonly type?: AnimationType;
}

/** Cell of a live event in the order bar, with a countdown to the end of play. A tap calls `openPage`. */
export abstract class EventCell extends TemplateCell {
  /** Board whose order bar contains this cell. The order bar sets this value. */
  boardType: BoardType | undefined;
  /** Rules of the event. The cell counts down to the `endOpenTime` of `activity`. */
  protected abstract get rules(): { readonly activity: Playable | undefined } | undefined;
  protected abstract openPage(): void;
  /** Updates the content of the cell. Also called when the cell is shown. */
  protected abstract refresh(): void;

  override onInit(): void {
    countDown(this, this.rules?.activity);
    this.addClickEventListenerByName('click_btn', () => this.openPage());
    this.refresh();
  }

  override getViewRect(): Rect {
    return this.getNodeWithName('click_btn')?.worldBounds ?? EMPTY_AREA;
  }

  /** Area that a tutorial points at, in world coordinates. */
  getGuideRect(): Rect {
    return this.getNodeWithName('guid_huangguang')?.worldBounds ?? this.getViewRect();
  }

  override showView(): void {
    super.showView();
    this.refresh();
  }

  /** True if `boardType` is the current board or undefined. */
  protected get isOverBoardInPlay(): boolean {
    return this.boardType === undefined || this.boardType === BoardController.curBoardType;
  }

  /** Scrolls the order bar to this cell, so that the target of an animation is visible. */
  async scrollIntoView(): Promise<void> {
    await TaskView.instantiate?.showCell(this);
  }

  /**
   * Animates a won item from `from` (world coordinates) to the cell. `templateName` is a template inside the cell's
   * prefab. Resolves when the animation has ended.
   */
  protected async animateArrival(
    templateName: string,
    from: Point,
    { itemId = '', sound = false, type = AnimationType.MID_AUTUMN_ANIMATION }: ArrivalOptions = {},
  ): Promise<void> {
    // Lets the caller finish its synchronous work first.
    await nextFramePromise();
    await this.scrollIntoView();
    const template = this.getPrefabWithName(templateName);
    const statusBar = Entry.getController('StatusBarViewController');
    if (!template || !statusBar || !this.isValid()) return;
    const node = instantiate(template);
    const animation = new MidAutumnGetItemAnimation(this);
    animation.type = type;
    animation.bindNode(node);
    statusBar.showAnimationNode(node);
    await animation.showAnimationParam({
      itemId,
      start: from,
      target: this.boundNode.worldPosition,
      showAudio: sound,
    });
  }
}
