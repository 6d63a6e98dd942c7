import { TouchEventHandler } from '#board/view/input/TouchEventHandler';
import type { TouchEventProtocol } from '#board/view/input/TouchEventProtocol';
import { Layout } from '#engine/components/Layout';
import { Widget } from '#engine/components/Widget';
import { engine } from '#engine/Engine';
import type { Point } from '#engine/math';
import { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { Entry } from '#framework/Entry';
import { delayPromise } from '#framework/GameUtils';
import { registerClass } from '#framework/registry';
import { BaseView } from '#framework/views/BaseView';
import { TipsManager } from '#framework/views/TipsManager';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import type { PassRoomInfo } from '#rooms/flows/completeRoom';
import { ChapterItem } from './ChapterItem';
import type { ChapterMapViewController } from './ChapterMapViewController';
import { RoomRoadMapView } from './RoomRoadMapView';
import { chapterIndexOf, chapters, lastOpenChapter, roomsOf } from './roomCards';

const PAGE = 750;
/** The slots of the icons, the middle one and the others. */
const [WIDE, NARROW] = [190, 160];
const MOVE = 0.3;
const SCROLL = 0.8;
const SWIPE = 50;
const OUT = { easing: 'sineOut' } as const;

@registerClass('ChapterMapView')
export class ChapterMapView
  extends BaseView<'remote/-views/roomroadmap/chapter_map_view'>
  implements TouchEventProtocol
{
  /** The chapter in the middle. */
  selected = 0;
  private isIdle = true;
  /** A celebration runs: the map only shows what it is told. */
  private isPassing = false;
  /** The icons count the room that is being celebrated. */
  private countsPresent = true;
  private slots: readonly Node[] = [];
  private readonly lists = new Map<number, RoomRoadMapView>();
  private readonly icons = new Map<number, ChapterItem>();
  private footY = 0;

  viewPrefabDirectory(): string {
    return 'remote/-views/roomroadmap';
  }

  override onInit(): void {
    const row = this.getNodeWithName('item_layout');
    this.slots = chapters().map((_, index) => {
      const slot = new Node(`chapter${index}`);
      slot.size = { width: NARROW, height: 220 };
      row?.addChild(slot);
      return slot;
    });
    const touches = this.getComponentWithName('touch_node', TouchEventHandler);
    if (touches) touches.delegate = this;
    this.addClickEventListenerByName('close_btn', () => this.viewController?.hideView());
    this.addClickEventListenerByName('invitation_btn', () => void this.jumpToEvent());
  }

  override onOpen(isPassing = false): void {
    this.isPassing = isPassing;
    this.countsPresent = !isPassing;
    this.isIdle = true;
    this.selected = Math.max(0, chapterIndexOf(RoomConfigController.curMainRoomId));
    this.setNodeActive('touch_node', true);
    for (const index of [...this.lists.keys()]) if (index !== this.selected) this.dropList(index);
    const list = this.makeList(this.selected);
    list?.onChapterOpen();
    list?.centre(RoomConfigController.curMainRoomId);
    this.widen(this.selected);
    this.place(this.selected);
    this.makeIcons(this.selected);
    this.tidy();
    this.showInvitation();
    if (!isPassing) void this.playEnterAnimation();
  }

  override onClose(): void {
    this.setNodeActive('touch_node', false);
    Entry.getController('MainViewController')?.updateBuildButton();
  }

  listOf(index: number): RoomRoadMapView | undefined {
    return this.lists.get(index);
  }

  onDragEnd(start: Point, end: Point): void {
    const [dx, dy] = [start.x - end.x, start.y - end.y];
    if (Math.abs(dx) <= SWIPE || Math.abs(dx) <= Math.abs(dy)) return;
    const target = this.selected + Math.sign(dx);
    if (target > lastOpenChapter()) TipsManager.instance?.show('area_dont_have');
    else if (target >= 0) void this.select(target);
  }

  /** The foot comes up, and the rooms slide in from the left, the last one first. */
  async playEnterAnimation(): Promise<void> {
    this.isIdle = false;
    const foot = this.getNodeWithName('bottom_bg');
    foot?.getComponent(Widget)?.updateAlignment();
    if (foot) {
      this.footY = foot.y;
      foot.y = this.footY - foot.height + 20;
      void tween(foot)
        .to(0.2, { y: this.footY + 20 }, OUT)
        .to(0.1, { y: this.footY }, OUT)
        .finished();
    }
    const cells = (this.listOf(this.selected)?.cells ?? []).toReversed();
    await Promise.all(
      cells.map(({ content }, place) => {
        engine.tweens.stopAllByTarget(content);
        content.x = -PAGE;
        return tween(content)
          .delay(0.02 * place)
          .to(0.3, { x: 30 }, OUT)
          .to(0.2, { x: 0 }, OUT)
          .finished();
      }),
    );
    this.isIdle = true;
    if (this.isPassing || !this.isActive()) return;
    if (!(await this.showNewRoom(this.selected))) this.controller.checkCurMainRoomEntranceGuide();
  }

  /** The finished room gets its mark, and the next door opens. */
  async playRoomUnlockAnimation(info: PassRoomInfo): Promise<void> {
    const { currentRoomId, nextRoomId, currentChapterId, nextChapterId } = info;
    await delayPromise(0.5);
    const from = chapterIndexOf(currentRoomId);
    const to = chapterIndexOf(nextRoomId);
    await this.listOf(from)?.playCellCompleteAnimation(currentRoomId);
    this.icons.get(from)?.fakeGrowUp();
    this.countsPresent = true;
    if (currentChapterId === nextChapterId) {
      this.listOf(from)?.centre(nextRoomId, SCROLL);
      await delayPromise(0.85);
    } else {
      void this.moveTo(to, SCROLL);
      await delayPromise(0.85);
      this.icons.get(to)?.fakeHighlight();
    }
    await this.listOf(to)?.playCellUnlockAnimation(nextRoomId);
  }

  private get controller(): ChapterMapViewController {
    return this.viewController as ChapterMapViewController;
  }

  private async select(index: number): Promise<void> {
    if (!this.isIdle || index === this.selected || this.isPassing) return;
    await this.moveTo(index);
    await this.showNewRoom(index);
  }

  private async moveTo(target: number, seconds = MOVE): Promise<void> {
    const from = this.selected;
    if (target < 0 || target === from) return;
    this.isIdle = false;
    this.widen(target);
    this.makeIcons(target);
    const way = Math.sign(target - from);
    for (let each = from + way; each !== target + way; each += way) this.makeList(each)?.onChapterOpen();
    const moves = [
      this.slide('item_layout', -target * this.pitch, seconds),
      this.slide('area_layout', -target * PAGE, seconds),
    ];
    await Promise.all(moves);
    this.isIdle = true;
    this.selected = target;
    if (!this.isValid()) return;
    this.tidy();
    this.showInvitation();
  }

  private async slide(layer: 'item_layout' | 'area_layout', x: number, seconds: number): Promise<void> {
    const node = this.getNodeWithName(layer);
    if (node)
      await tween(node)
        .to(seconds, { x: x - PAGE / 2 }, OUT)
        .finished();
  }

  private place(index: number): void {
    const [icons, rooms] = [this.getNodeWithName('item_layout'), this.getNodeWithName('area_layout')];
    if (icons) icons.x = -PAGE / 2 - index * this.pitch;
    if (rooms) rooms.x = -PAGE / 2 - index * PAGE;
  }

  private get pitch(): number {
    return (this.getComponentWithName('item_layout', Layout)?.spacingX ?? 0) + NARROW;
  }

  private widen(index: number): void {
    this.slots.forEach((slot, each) => {
      slot.width = each === index ? WIDE : NARROW;
    });
    this.getComponentWithName('item_layout', Layout)?.updateLayout();
  }

  private makeList(index: number): RoomRoadMapView | undefined {
    const known = this.lists.get(index);
    const template = this.getPrefabWithName('room_road_map_view');
    const rooms = roomsOf(index);
    known?.setRoomIds(rooms);
    if (known || !template || !rooms.length) return known;
    const list = new RoomRoadMapView(this, this.controller);
    const node = instantiate(template);
    node.name = `chapter${index}`;
    this.getNodeWithName('area_layout')?.addChild(node);
    node.x = index * PAGE + PAGE / 2;
    node.getComponent(Widget)?.updateAlignment();
    list.bindNode(node);
    list.setRoomIds(rooms);
    list.onChapterOpen();
    list.centre(RoomConfigController.curRoomId);
    this.lists.set(index, list);
    return list;
  }

  private dropList(index: number): void {
    this.lists.get(index)?.destroy();
    this.lists.delete(index);
  }

  /** Only icons that can be seen exist. */
  private makeIcons(centre: number): void {
    const reach = this.getMoveMaxBottomItemNum();
    const template = this.getPrefabWithName('chapter_item');
    this.slots.forEach((slot, index) => {
      if (!template || Math.abs(index - centre) > reach || this.icons.has(index)) return;
      const icon = new ChapterItem(this, (chapter) => this.controller.getSelectChapterItemSpriteAtlasMap(chapter));
      const node = instantiate(template);
      slot.addChild(node);
      icon.bindNode(node);
      icon.chapterIndexCallback((chapter) => void this.select(chapter));
      this.icons.set(index, icon);
    });
    const data = this.controller.setChapterIconData(centre, this.countsPresent);
    for (const [index, icon] of this.icons) icon.setData(data[index]);
  }

  /** Icons on each side of the middle one. */
  getMoveMaxBottomItemNum(): number {
    const half = engine.screen.visibleSize.width / 2;
    return Math.floor((half - WIDE / 2) / this.pitch) + 1;
  }

  private tidy(): void {
    const { selected } = this;
    const reach = this.getMoveMaxBottomItemNum();
    for (const index of [...this.lists.keys()]) if (index !== selected) this.dropList(index);
    for (const [index, icon] of [...this.icons]) {
      if (Math.abs(index - selected) <= reach) continue;
      icon.destroy();
      this.icons.delete(index);
    }
    this.controller.keepNear(selected, lastOpenChapter(), reach);
  }

  /** The room of an event opens here, when its chapter is looked at for the first time since; false when none does. */
  private async showNewRoom(index: number): Promise<boolean> {
    const roomId = roomsOf(index).find((id) => RoomConfigController.isActivityRoom(id));
    if (!roomId || !SceneHelper.canUnlockActivityRoom(roomId)) return false;
    const list = this.listOf(index);
    list?.centre(roomId, SCROLL);
    await delayPromise(1);
    await list?.playCellUnlockAnimation(roomId);
    SceneHelper.setActivityRoomCanUnlock(roomId);
    if (!this.isActive()) return true;
    this.makeIcons(this.selected);
    list?.refreshCell(roomId);
    this.controller.checkActRoomEntranceGuide(roomId);
    return true;
  }

  private showInvitation(): void {
    const event = Entry.getController('ChapterActivityController');
    const isAway = event?.isPlayable === true && chapterIndexOf(event.activityRoomId) !== this.selected;
    this.setNodeActive('invitation_btn', isAway);
    if (isAway && !this.isPassing) this.controller.checkActRoomInvitationGuide();
  }

  async jumpToEvent(): Promise<void> {
    const room = Entry.getController('ChapterActivityController')?.activityRoomId;
    if (!room || !this.isIdle) return;
    this.setNodeActive('invitation_btn', false);
    const target = Math.max(0, chapterIndexOf(room));
    await this.moveTo(target);
    this.listOf(target)?.centre(room, SCROLL);
  }
}
