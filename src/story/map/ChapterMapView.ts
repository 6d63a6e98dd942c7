/*
 * Shows the chapters as pages side by side: a row of icons below, and a page with a list of rooms
 * for the chapter in the middle. Opening the map, a tap on an icon, a swipe, the event button and
 * the celebration of a finished room all end in the same steps: widen the icon's slot, create what
 * is missing, shift both layers, then remove distant parts. The field selected says which chapter
 * these steps start from, and isIdle keeps taps and swipes out while a move runs. The controller
 * supplies the icon data and pictures and starts the guides.
 */
import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import type { TouchEventProtocol } from '#board/view/input/TouchEventProtocol';
import { Layout } from '#engine/components/Layout';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/utils/GameUtils';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import type { PassRoomInfo } from '#rooms/flows/completeRoom';
import { ChapterItem } from './ChapterItem';
import type { ChapterMapViewController } from './ChapterMapViewController';
import { RoomRoadMapView } from './RoomRoadMapView';
import { chapterIndexOf, chapters, lastOpenChapter, roomsOf } from './roomCards';

/**
 * Distance between the room lists of neighbouring chapters. The list of chapter 2 is centred at 2
 * * 750 + 375 = 1875 in its layer.
 */
const PAGE_WIDTH = 750;
/** Widths of the space for a chapter's icon: first for the icon in the middle of the row, then for all others. */
const [MIDDLE_SLOT_WIDTH, SLOT_WIDTH] = [190, 160];
const MOVE_SECONDS = 0.3;
/**
 * The fixed waits of 0.85 seconds in playRoomUnlockAnimation must stay longer than this, or a room
 * starts to open while the map still scrolls.
 */
const SCROLL_SECONDS = 0.8;
/**
 * A drag of exactly this length is still ignored.
 */
const MIN_SWIPE = 50;
const EASE_OUT = { easing: 'sineOut' } as const;

@registerClass('ChapterMapView')
export class ChapterMapView
  extends BaseView<'remote/-views/roomroadmap/chapter_map_view'>
  implements TouchEventProtocol
{
  /** Index of the chapter in the middle. */
  selected = 0;
  /**
   * False during the entrance animation and while the map moves to another chapter. Taps, swipes
   * and the event button do nothing then.
   */
  private isIdle = true;
  /** True if the map was opened to celebrate a finished room. */
  private isCelebrating = false;
  /** False while the room that is being celebrated does not count as finished yet. */
  private countsFinishedRoom = true;
  /**
   * One empty slot per chapter, in chapter order, so that an index is valid for slots, lists and
   * icons alike. Icons come and go, but the slots stay and keep the row's layout stable.
   */
  private slots: readonly Node[] = [];
  /**
   * Room lists by chapter index. Between moves only the selected chapter keeps its list. During a
   * move the chapters that are passed have one too.
   */
  private readonly lists = new Map<number, RoomRoadMapView>();
  /**
   * Icons by chapter index, only for chapters close enough to the middle.
   */
  private readonly icons = new Map<number, ChapterItem>();
  /**
   * Resting height of the bottom row, read before the entrance animation shifts the row.
   */
  private bottomRowY = 0;

  override onInit(): void {
    const row = this.getNodeWithName('item_layout');
    this.slots = chapters().map((_, index) => {
      const slot = new Node(`chapter${index}`);
      slot.size = { width: SLOT_WIDTH, height: 220 };
      row?.addChild(slot);
      return slot;
    });
    const touches = this.getComponentWithName('touch_node', TouchEventHandler);
    if (touches) touches.delegate = this;
    this.addClickEventListenerByName('close_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('invitation_btn', () => void this.jumpToEvent());
  }

  override onOpen(isCelebrating = false): void {
    this.isCelebrating = isCelebrating;
    this.countsFinishedRoom = !isCelebrating;
    this.isIdle = true;
    // A room that belongs to no chapter gives a negative index, so the map falls back to the first
    // chapter.
    this.selected = Math.max(0, chapterIndexOf(RoomConfigController.curMainRoomId));
    this.setNodeActive('touch_node', true);
    for (const index of [...this.lists.keys()]) if (index !== this.selected) this.destroyList(index);
    const list = this.createList(this.selected);
    list?.onChapterOpen();
    list?.scrollToRoom(RoomConfigController.curMainRoomId);
    this.widenSlot(this.selected);
    this.jumpToChapter(this.selected);
    this.updateIcons(this.selected);
    this.removeDistantParts();
    this.showInvitation();
    // When celebrating, the caller starts the animation instead: preload in the controller does so
    // once the map is open.
    if (!isCelebrating) void this.playEnterAnimation();
  }

  override onClose(): void {
    this.setNodeActive('touch_node', false);
    Entry.getController('MainViewController')?.updateBuildButton();
  }

  /**
   * Undefined for a chapter whose list does not exist at the moment, which is normal for chapters
   * other than the selected one.
   */
  listOf(index: number): RoomRoadMapView | undefined {
    return this.lists.get(index);
  }

  onDragEnd(start: Point, end: Point): void {
    // Start minus end, so a drag to the left is positive and leads to the next chapter: from x 400
    // to x 300 gives 100, and the target is selected + 1.
    const [dx, dy] = [start.x - end.x, start.y - end.y];
    // Ignores short drags and those that are at least as vertical as horizontal, because these
    // belong to scrolling the list of rooms.
    if (Math.abs(dx) <= MIN_SWIPE || Math.abs(dx) <= Math.abs(dy)) return;
    const target = this.selected + Math.sign(dx);
    if (target > lastOpenChapter()) TipsManager.instance?.show('area_dont_have');
    else if (target >= 0) void this.select(target);
  }

  /** The row of chapters moves up. The rooms move in from the left, the lowest one first. */
  async playEnterAnimation(): Promise<void> {
    this.isIdle = false;
    const bottomRow = this.getNodeWithName('bottom_bg');
    // The alignment must be settled before y is read, because that y becomes the resting height.
    bottomRow?.getComponent(Widget)?.updateAlignment();
    if (bottomRow) {
      this.bottomRowY = bottomRow.y;
      // With y 100 and height 200 the row starts at -80, rises past its place to 120 and settles
      // at 100.
      bottomRow.y = this.bottomRowY - bottomRow.height + 20;
      void tween(bottomRow)
        .to(0.2, { y: this.bottomRowY + 20 }, EASE_OUT)
        .to(0.1, { y: this.bottomRowY }, EASE_OUT)
        .finished();
    }
    const cells = (this.listOf(this.selected)?.cells ?? []).toReversed();
    await Promise.all(
      cells.map(({ content }, index) => {
        // A tween left from an earlier run would change x at the same time as the new one.
        engine.tweens.stopAllByTarget(content);
        content.x = -PAGE_WIDTH;
        return tween(content)
          .delay(0.02 * index)
          .to(0.3, { x: 30 }, EASE_OUT)
          .to(0.2, { x: 0 }, EASE_OUT)
          .finished();
      }),
    );
    this.isIdle = true;
    // During a celebration playRoomUnlockAnimation shows the next room, and a closed map must not
    // start guides.
    if (this.isCelebrating || !this.isActive()) return;
    if (!(await this.showNewRoom(this.selected))) this.controller.checkCurMainRoomEntranceGuide();
  }

  /** Marks the finished room, and shows how the next room opens. */
  async playRoomUnlockAnimation(info: PassRoomInfo): Promise<void> {
    const { currentRoomId, nextRoomId, currentChapterId, nextChapterId } = info;
    await delayPromise(0.5);
    const from = chapterIndexOf(currentRoomId);
    const to = chapterIndexOf(nextRoomId);
    await this.listOf(from)?.playCellCompleteAnimation(currentRoomId);
    this.icons.get(from)?.fakeGrowUp();
    // Must come before moveTo, which updates the icons at once and passes this flag on to their
    // data.
    this.countsFinishedRoom = true;
    if (currentChapterId === nextChapterId) {
      this.listOf(from)?.scrollToRoom(nextRoomId, SCROLL_SECONDS);
      await delayPromise(0.85);
    } else {
      // Not awaited, but moveTo creates the target's list before its first pause, so the list
      // exists when the room is unlocked below.
      void this.moveTo(to, SCROLL_SECONDS);
      await delayPromise(0.85);
      this.icons.get(to)?.fakeHighlight();
    }
    await this.listOf(to)?.playCellUnlockAnimation(nextRoomId);
  }

  private get controller(): ChapterMapViewController {
    return this.viewController as ChapterMapViewController;
  }

  private async select(index: number): Promise<void> {
    if (!this.isIdle || index === this.selected || this.isCelebrating) return;
    await this.moveTo(index);
    await this.showNewRoom(index);
  }

  /**
   * Moves to a chapter and creates its list on the way. It does not check isIdle itself, so
   * callers that react to the player must do so first. The field selected keeps the old chapter
   * until both layers have arrived.
   */
  private async moveTo(target: number, seconds = MOVE_SECONDS): Promise<void> {
    const from = this.selected;
    if (target < 0 || target === from) return;
    this.isIdle = false;
    this.widenSlot(target);
    this.updateIcons(target);
    const direction = Math.sign(target - from);
    // Runs in both directions and includes the target: from 1 to 4 it prepares 2, 3 and 4, from 3
    // to 1 it prepares 2 and 1. Without the chapters in between, empty pages would slide past.
    for (let each = from + direction; each !== target + direction; each += direction)
      this.createList(each)?.onChapterOpen();
    const moves = [
      this.slide('item_layout', -target * this.slotDistance, seconds),
      this.slide('area_layout', -target * PAGE_WIDTH, seconds),
    ];
    await Promise.all(moves);
    this.isIdle = true;
    this.selected = target;
    // The view may have been destroyed during the slide.
    if (!this.isValid()) return;
    // This step and the next read selected, so they must follow its update.
    this.removeDistantParts();
    this.showInvitation();
  }

  private async slide(layer: 'item_layout' | 'area_layout', x: number, seconds: number): Promise<void> {
    const node = this.getNodeWithName(layer);
    // Both layers rest half a page to the left. For chapter 2 the rooms end at -1500 - 375 =
    // -1875, which cancels the list's own position of 1875.
    if (node)
      await tween(node)
        .to(seconds, { x: x - PAGE_WIDTH / 2 }, EASE_OUT)
        .finished();
  }

  /**
   * Puts both layers at the positions that slide would reach, without animation.
   */
  private jumpToChapter(index: number): void {
    const [icons, rooms] = [this.getNodeWithName('item_layout'), this.getNodeWithName('area_layout')];
    if (icons) icons.x = -PAGE_WIDTH / 2 - index * this.slotDistance;
    if (rooms) rooms.x = -PAGE_WIDTH / 2 - index * PAGE_WIDTH;
  }

  private get slotDistance(): number {
    // Step from one icon to the next. It uses the normal width, because the slots before the
    // middle one are never the wide one.
    return (this.getComponentWithName('item_layout', Layout)?.spacingX ?? 0) + SLOT_WIDTH;
  }

  private widenSlot(index: number): void {
    this.slots.forEach((slot, each) => {
      slot.width = each === index ? MIDDLE_SLOT_WIDTH : SLOT_WIDTH;
    });
    this.getComponentWithName('item_layout', Layout)?.updateLayout();
  }

  private createList(index: number): RoomRoadMapView | undefined {
    const known = this.lists.get(index);
    const template = this.getPrefabWithName('room_road_map_view');
    const rooms = roomsOf(index);
    known?.setRoomIds(rooms);
    // An existing list has just received its current rooms and is reused. Without a template or
    // without rooms there is no list, and the result is undefined.
    if (known || !template || !rooms.length) return known;
    const list = new RoomRoadMapView(this, this.controller);
    const node = instantiate(template);
    node.name = `chapter${index}`;
    this.getNodeWithName('area_layout')?.addChild(node);
    node.x = index * PAGE_WIDTH + PAGE_WIDTH / 2;
    node.getComponent(Widget)?.updateAlignment();
    list.bindNode(node);
    list.setRoomIds(rooms);
    list.onChapterOpen();
    list.scrollToRoom(RoomConfigController.curRoomId);
    this.lists.set(index, list);
    return list;
  }

  private destroyList(index: number): void {
    this.lists.get(index)?.destroy();
    this.lists.delete(index);
  }

  /** Creates the missing icons near the chapter `centre`, and updates all icons that exist. */
  private updateIcons(centre: number): void {
    const iconsPerSide = this.getMoveMaxBottomItemNum();
    const template = this.getPrefabWithName('chapter_item');
    this.slots.forEach((slot, index) => {
      if (!template || Math.abs(index - centre) > iconsPerSide || this.icons.has(index)) return;
      const icon = new ChapterItem(this, (chapter) => this.controller.getSelectChapterItemSpriteAtlasMap(chapter));
      const node = instantiate(template);
      slot.addChild(node);
      icon.bindNode(node);
      icon.chapterIndexCallback((chapter) => void this.select(chapter));
      this.icons.set(index, icon);
    });
    // While the flag is false, the data leaves out the room being celebrated, so the icon can grow
    // later in fakeGrowUp.
    const data = this.controller.setChapterIconData(centre, this.countsFinishedRoom);
    for (const [index, icon] of this.icons) icon.setData(data[index]);
  }

  /** Number of icons that are created on each side of the middle icon. */
  getMoveMaxBottomItemNum(): number {
    const half = engine.screen.visibleSize.width / 2;
    // A screen of width 750 with no spacing gives (375 - 95) / 160 = 1.75, rounded down to 1. The
    // added one covers the icon that is cut off at the edge, so the result is 2.
    return Math.floor((half - MIDDLE_SLOT_WIDTH / 2) / this.slotDistance) + 1;
  }

  /**
   * Keeps the selected list and the icons within reach: with chapter 5 selected and 2 icons per
   * side, icons 3 to 7 remain.
   */
  private removeDistantParts(): void {
    const { selected } = this;
    const iconsPerSide = this.getMoveMaxBottomItemNum();
    for (const index of [...this.lists.keys()]) if (index !== selected) this.destroyList(index);
    for (const [index, icon] of [...this.icons]) {
      if (Math.abs(index - selected) <= iconsPerSide) continue;
      icon.destroy();
      this.icons.delete(index);
    }
    // Comes last, because it releases pictures that the removed lists and icons may have used.
    this.controller.updateLoadedPictures(selected, lastOpenChapter(), iconsPerSide);
  }

  /**
   * If the chapter has an event room that can be opened, shows how it opens. Returns false if there is no such room.
   */
  private async showNewRoom(index: number): Promise<boolean> {
    const roomId = roomsOf(index).find((id) => RoomConfigController.isActivityRoom(id));
    if (!roomId || !SceneHelper.canUnlockActivityRoom(roomId)) return false;
    const list = this.listOf(index);
    list?.scrollToRoom(roomId, SCROLL_SECONDS);
    await delayPromise(1);
    await list?.playCellUnlockAnimation(roomId);
    SceneHelper.setActivityRoomCanUnlock(roomId);
    // Still true if the map was closed meanwhile: the room was shown, so playEnterAnimation must
    // not start its other guide.
    if (!this.isActive()) return true;
    this.updateIcons(this.selected);
    list?.refreshCell(roomId);
    this.controller.checkActRoomEntranceGuide(roomId);
    return true;
  }

  private showInvitation(): void {
    const event = Entry.getController('ChapterActivityController');
    // The button only helps when the event can be played and its room lies in another chapter.
    const isEventElsewhere = event?.isPlayable === true && chapterIndexOf(event.activityRoomId) !== this.selected;
    this.setNodeActive('invitation_btn', isEventElsewhere);
    if (isEventElsewhere && !this.isCelebrating) this.controller.checkActRoomInvitationGuide();
  }

  async jumpToEvent(): Promise<void> {
    const room = Entry.getController('ChapterActivityController')?.activityRoomId;
    if (!room || !this.isIdle) return;
    this.setNodeActive('invitation_btn', false);
    const target = Math.max(0, chapterIndexOf(room));
    // Returns at once if the event's chapter is already selected, and then only the scrolling
    // below happens.
    await this.moveTo(target);
    this.listOf(target)?.scrollToRoom(room, SCROLL_SECONDS);
  }
}
