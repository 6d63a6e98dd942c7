/*
 * Runs the build window as a sheet that waits below its final position and rises once the opening
 * animation is complete. On opening, it creates or reuses one card for each build line, refreshes
 * the cards, scrolls to a useful one and refreshes the room's progress bar. The controller's calls
 * for animations and the tutorial are passed on to the progress bar and the first card. Cards stay
 * cached between openings until the room changes.
 */
import { setCountersAboveDim } from '#common/setCountersAboveDim';
import { Prefab } from '#engine/assets/assets';
import { Layout } from '#engine/components/Layout';
import { ScrollView } from '#engine/components/ScrollView';
import { EngineEvent, engine } from '#engine/Engine';
import { type Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type { ViewDefaultAnimator } from '#framework/views/ViewAnimators';
import { RoomConfigController } from '../config/RoomConfigController';
import { mainButtons } from '../otherControllers';
import { BuildRoomObjectItemView } from './BuildRoomObjectItemView';
import type { BuildRoomViewController } from './BuildRoomViewController';
import { RoomProgressView } from './RoomProgressView';
import { SheetAnimator } from './SheetAnimator';

/** y position of the window's content while the window is open. */
const SHEET_Y = -570;
/**
 * Used twice in a row, first for the sheet and then for the boxes, so the whole entrance takes 0.5
 * seconds.
 */
const RISE_SECONDS = 0.25;
/** Used to align the window with the lower edge of the screen. */
const HALF_DESIGN_HEIGHT = 667;

/** The build window. It lists the furniture of the room, below a progress bar with rewards. */
@registerClass('BuildRoomView')
export class BuildRoomView extends BaseView {
  /**
   * Stays undefined if the prefab has no `room_progress` node, so each use has to allow for that.
   */
  private progress: RoomProgressView | undefined;
  private lines: BuildRoomObjectItemView[] = [];
  /**
   * The room for which `lines` was created. Empty until then.
   */
  private linesRoomId = '';
  /**
   * Lets `setCountersAbove` ignore repeated calls, for example when `onDestroy` follows `onClose`.
   */
  private areCountersAbove = false;

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/buildroom';
  }

  override vm_setViewAnimator(_usual: ViewDefaultAnimator): void {
    super.vm_setViewAnimator(new SheetAnimator());
  }

  override onInit(): void {
    // Called directly as well, because the event reports only later changes of the size.
    this.fitScreen();
    engine.events.on(EngineEvent.Resize, this.fitScreen, this);
    this.hideSheet();
    const bar = this.getNodeWithName('room_progress');
    if (bar) {
      this.progress = new RoomProgressView(this);
      this.progress.bindNode(bar);
    }
    this.registerGuides();
  }

  protected registerGuides(): void {
    // The controller is the delegate, and its `buildButtonShape` and `execute` lead back to the
    // first card of this view.
    Entry.getManager('GuideManager')?.registerGuideDelegate('BuildRoomObjectAction', this.controller);
  }

  override onOpen(): void {
    this.setCountersAbove(true);
    mainButtons()?.hideGiftPackLayer(true);
    // The order matters: the cards must exist before they are refreshed, and scrolling reads
    // `canBuild` and `isComplete` from the refreshed data. Reused cards also need the refresh,
    // since stages may have been built since the last opening.
    this.createLines();
    this.refreshItemView();
    this.scrollToNextLine();
    this.progress?.refresh();
    this.setNodeActive('house_complete', this.controller.isHouseComplete);
  }

  override onOpenAnimationComplete(): void {
    const sheet = this.getNodeWithName('container');
    if (!sheet) return;
    engine.tweens.stopAllByTarget(sheet);
    tween(sheet)
      .to(RISE_SECONDS, { x: 0, y: SHEET_Y }, { easing: 'sineOut' })
      .call(() => {
        // The boxes are looked up when the sheet has arrived. They were created with scale 0 and
        // grow only now.
        for (const box of this.boxes)
          tween(box).to(RISE_SECONDS, { scaleX: 1, scaleY: 1 }, { easing: 'sineOut' }).start();
      })
      .start();
  }

  override onClose(): void {
    this.setCountersAbove(false);
    // During a build, the gift packs stay hidden. The build shows all buttons at its end.
    if (!this.controller.isBuilding) mainButtons()?.showGiftPackLayer(true);
    // Puts the sheet and the boxes back to their starting state for the next opening.
    this.hideSheet();
  }

  override onDestroy(): void {
    engine.events.off(EngineEvent.Resize, this.fitScreen, this);
    this.setCountersAbove(false);
    this.controller.releaseRoomBuildIconAtlas(this.linesRoomId);
  }

  /**
   * On 750 x 1334 the ratio is below 2, so the scale is 0.9, the width 750 / 0.9 = 833.3 and y =
   * 600.3 - 667 = -66.7, plus the safe area. On 750 x 1624 the scale is 1 and y = 667 - 812 =
   * -145. Dividing the width by the scale lets the content still span the screen.
   */
  private fitScreen(): void {
    const { visibleSize, safeArea } = engine.screen;
    const { width, height } = visibleSize;
    const content = this.getNodeWithName('view_node');
    if (!content) return;
    content.scale = height / width < 2 ? 0.9 : 1;
    content.width = width / content.scaleX;
    content.y = HALF_DESIGN_HEIGHT * content.scaleY - height / 2 + safeArea.y;
  }

  refreshItemView(): void {
    for (const line of this.lines) line.refreshView();
  }

  playProgressAnimation(): void {
    this.progress?.playBarProgressAnimation();
  }

  playRewardBoxAnimation(done: () => void): void {
    // `done` must be called in either case, because the card waits for it before it animates the
    // reward.
    if (this.progress) this.progress.playRewardBoxAnimation(done);
    else done();
  }

  getRewardWorldPositon(): Point | undefined {
    // `box_1` is the next reward, since `RoomProgressView` numbers the boxes from the first one
    // not yet received. Undefined if none remains.
    return this.boxes.find(({ name }) => name === 'box_1')?.worldPosition;
  }

  /**
   * Returns the rectangle of the first build button, for the tutorial. If the window is still opening, this is already
   * the final position.
   */
  buildButtonShape(): Rect {
    const shape = this.lines[0]?.buildButtonShape();
    if (!shape) return new Rect(0, 0, 0, 0);
    const sheet = this.getNodeWithName('container');
    // The sheet's y is in the coordinates of its parent, so the remaining way is scaled. At y
    // -1070 and scale 0.9, it is 500 * 0.9 = 450.
    const distanceToRise = sheet ? (SHEET_Y - sheet.y) * (sheet.parent?.scaleY ?? 1) : 0;
    return new Rect(shape.x, shape.y + distanceToRise, shape.width, shape.height);
  }

  execute(): Promise<void> {
    return this.lines[0]?.execute() ?? Promise.resolve();
  }

  protected get controller(): BuildRoomViewController {
    return this.viewController as BuildRoomViewController;
  }

  /**
   * Looked up at each use, because `RoomProgressView` destroys and recreates the boxes.
   */
  private get boxes(): readonly Node[] {
    return this.getNodeWithName('reward_box_node')?.children ?? [];
  }

  private createLines(): void {
    const { gameModule, roomId } = this.controller;
    const scroll = this.getComponentWithName('scroll_view', ScrollView);
    const template = this.getAssetWithName('build_room_item', Prefab);
    // Keeps the existing cards if they belong to the same room. An empty list does not count, so
    // creation is tried again at the next opening.
    if (!scroll?.content || !template || (roomId === this.linesRoomId && this.lines.length)) return;
    for (const line of this.lines) line.destroy();
    this.linesRoomId = roomId;
    this.lines = RoomConfigController.roomObjectBuildLines(gameModule, roomId).map((row) => {
      const line = new BuildRoomObjectItemView(this);
      const node = instantiate(template);
      scroll.content?.addChild(node);
      line.bindNode(node);
      // Needs the bound node, because it finds the stars and labels by name.
      line.setData(row);
      return line;
    });
  }

  /**
   * Scrolls to the first piece of furniture that can be built now. If there is none, scrolls to the first unfinished
   * one.
   */
  private scrollToNextLine(): void {
    const scroll = this.getComponentWithName('scroll_view', ScrollView);
    const row = scroll?.content;
    // New cards have no final position until the layout runs, and their x is read below.
    row?.getComponent(Layout)?.updateLayout();
    const [first] = this.lines;
    const next =
      this.lines.find(({ canBuild }) => canBuild) ?? this.lines.find(({ isComplete }) => !isComplete) ?? first;
    // The offset is measured from the first card: with x 160 and 480, it scrolls to 320. If every
    // card is complete, `next` is the first one and the offset is 0.
    if (first && next) void scroll?.scrollTo({ x: next.boundNode.x - first.boundNode.x });
  }

  private hideSheet(): void {
    const sheet = this.getNodeWithName('container');
    if (sheet) sheet.position = { x: 0, y: SheetAnimator.HIDDEN_Y };
    for (const box of this.boxes) box.scale = 0;
  }

  /** If `up` is true, shows the counters of the status bar above the dark background. Otherwise moves them back. */
  private setCountersAbove(up: boolean): void {
    // Without this check, closing and then destroying the window would move the counters back
    // twice.
    if (up === this.areCountersAbove) return;
    this.areCountersAbove = up;
    setCountersAboveDim(up, up ? this.boundNode : undefined);
  }
}
