/*
 * Builds the controls over the room, and moves them out of the screen and back on request.
 * `onInit` creates the child views on nodes of the prefab and starts loading the event entrances;
 * `onOpen` then refreshes what depends on the current room and module. Hiding and showing run
 * through two helpers at the end, which slide a node if it has a `MoveOutOfScreenAnimation` and
 * otherwise switch it off or on. Child views and the entrances can be missing, so calls to them
 * are optional.
 */
import { TabStage } from '#common/tabs/TabStage';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import { type Point, Rect, ZERO } from '#engine/math';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { createInstance, registerClass } from '#framework/classes/registry';
import { Entry } from '#framework/Entry';
import { BaseView } from '#framework/views/BaseView';
import type { ChildView } from '#framework/views/ChildView';
import { MaskManager } from '#framework/views/MaskManager';
import { revealWithTimeout } from '#framework/views/revealNodes';
import { MoveOutOfScreenAnimation } from '#framework/widgets/MoveOutOfScreenAnimation';
import { VibrateType } from '#platform/PlatformBase';
import { PlatformManager } from '#platform/PlatformManager';
import type { BuildButton } from '#rooms/build/BuildButton';
import type { RoomNameView } from '#rooms/build/RoomNameView';
import { RoomConfigController } from '#rooms/config/RoomConfigController';
import { SceneHelper } from '#rooms/config/SceneHelper';
import type { DrawerView } from '../drawer/DrawerView';
import { TabBarManager } from '../tabs/TabBarManager';
import { flyToBoardTab } from './flyToBoardTab';
import { GiftPacks, type MainEntrances } from './GiftPacks';
import type { MainViewController } from './MainViewController';

const MOVE_SECONDS = 0.3;
const DISTANCE_OUTSIDE = 100;

interface RoomProgress extends ChildView {
  refresh(): void;
}

const guides = () => Entry.getManager('GuideManager');
const tabs = () => Entry.getManager(TabBarManager);

/** The buttons above the room, in the main game and in cups. */
@registerClass('MainView')
export class MainView extends BaseView {
  private drawerView: DrawerView | undefined;
  private buildBtn: BuildButton | undefined;
  private roomNameView: RoomNameView | undefined;
  private activityRoomProgressView: RoomProgress | undefined;
  /**
   * Remembers the hidden state even before the entrances are loaded, so hiding them early still
   * works.
   */
  private readonly giftPacks = new GiftPacks();

  override viewPrefabDirectory(): string {
    return 'gameassets/-views/main';
  }

  override onInit(): void {
    // Decided once, here; afterwards this class only hides the mask, in `hideWorldMask`.
    this.setNodeActive('world_mask', guides()?.isCheckerSatisfied('RookieChecker') ?? false);
    this.activityRoomProgressView = this.createPart<RoomProgress>('ActivityRoomProgressView', 'room_progress');
    this.refreshProgressBar();
    this.addClickEventListenerByName('board_btn', () =>
      tabs()?.currentTabViewController?.selectTabBarItemAtStage(TabStage.Board),
    );
    this.addClickEventListenerByName('tour_btn', () => {
      PlatformManager.instance.platform?.vibrate(VibrateType.Light);
      Entry.getController('ChapterMapViewController')?.showView();
    });
    this.prepareRecording();
    this.drawerView = this.createPart<DrawerView>('DrawerView', 'drawer_view', (drawer) => {
      // Set before `bindNode`, so the drawer already has its data source when its node is bound.
      drawer.dataSource = this;
    });
    this.buildBtn = this.createPart<BuildButton>('BuildButton', 'build_btn');
    this.roomNameView = this.createPart<RoomNameView>('RoomNameView', 'room_sign');
    // Not awaited, so the rest of the setup goes on while the entrances load.
    void this.giftPacks.load(this.boundNode, this.getNodeWithName('drawer_view'));
    guides()?.registerGuideDataSource('RecordBtnLocation', this);
  }

  override onOpen(): void {
    Entry.getManager(MaskManager)?.moveBelowWindows(this.boundNode);
    this.updateBuildButton();
    // Must come before `setIconInChapterActivity`, which waits for the picture of the map button
    // only if the button is active.
    this.refreshChapterEntrance();
    this.setIconInChapterActivity();
  }

  /**
   * The cast isn't checked at run time. The controller must be set before `onInit`, because
   * `prepareRecording` reads its reward state there.
   */
  get mViewController(): MainViewController {
    return this.viewController as MainViewController;
  }

  get canRecord(): boolean {
    return PlatformManager.instance.platform?.checkCanRecord() ?? false;
  }

  get recordOffNode(): Node | undefined {
    return this.getNodeWithName('record_off');
  }

  getGiftPackLayer(): MainEntrances | undefined {
    return this.giftPacks.layer;
  }

  hideWorldMask(): void {
    this.setNodeActive('world_mask', false);
  }

  /** Shows the hidden buttons again. The button to the board stays hidden, because the tab bar has replaced it. */
  showUI(animated = false): void {
    this.setNodeActive('progress', true);
    this.showNode('build_btn_container', animated);
    this.showNode('drawer_view', animated);
    // The button must stay off where there is no map; `moveBack` would switch it on if it has no
    // animation component.
    if (this.hasMap) this.showNode('tour_btn', animated);
    if (this.canRecord) this.showNode('record_btn', animated);
    this.showGiftPackLayer(animated);
  }

  /**
   * Side -1 moves a node out to the left, 1 to the right. The conditions match those in `showUI`,
   * so both treat the same optional buttons.
   */
  hideUI(animated = false): void {
    if (this.hasMap) this.hideNode('tour_btn', -1, animated);
    this.hideNode('board_btn', -1, animated);
    this.hideNode('build_btn_container', 1, animated);
    this.hideNode('drawer_view', 1, animated);
    if (this.canRecord) this.hideNode('record_btn', 1, animated);
    this.hideGiftPackLayer(animated);
    this.setNodeActive('progress', false);
  }

  /**
   * `hideColumns` also stores the state, so entrances that finish loading later start hidden.
   */
  hideGiftPackLayer(animated = false): void {
    for (const [list, side] of this.giftPacks.hideColumns()) moveOut(list, side, animated);
  }

  /**
   * Only columns with something to show come back; the others stay where they are.
   */
  showGiftPackLayer(animated = false): void {
    for (const list of this.giftPacks.showColumns()) moveBack(list, animated);
  }

  showMergeItemAnimation(): void {
    tabs()?.currentTabViewController?.bringTabBarToVision();
  }

  playGetMergeItemAnimation(itemId: string, start: Point = this.boundNode.worldPosition): Promise<void> {
    return flyToBoardTab(itemId, start);
  }

  /** World position of the button to the board. If it has moved out of the screen, the position where it was. */
  boardEntryWorldPosition(): Point {
    const button = this.getNodeWithName('board_btn');
    if (!button) return ZERO;
    const origin = button.getComponent(MoveOutOfScreenAnimation)?.originPosition;
    // An origin of (0, 0) is taken as not yet recorded, so the button's current position is used.
    if (!button.parent || !origin || (origin.x === 0 && origin.y === 0)) return button.worldPosition;
    return button.parent.toWorld(origin);
  }

  buildEntryWorldPosition(): Point {
    return this.getNodeWithName('build_btn')?.visibleWorldBounds?.center ?? ZERO;
  }

  /**
   * Returns an empty rectangle while the container or one of its parents is inactive. The world
   * position is taken as the centre: at (300, 200) with size 100 by 80, the corner is (250, 160).
   */
  getBuildBtnRect(): Rect {
    const node = this.getNodeWithName('build_btn_container');
    if (!node?.activeInHierarchy) return new Rect(0, 0, 0, 0);
    const { x, y } = node.worldPosition;
    return new Rect(x - node.width / 2, y - node.height / 2, node.width, node.height);
  }

  playBoardEntryHeartbeatAnimation(): void {
    const node = this.getNodeWithName('board_btn');
    if (node) tween(node).to(0.1, { scaleX: 1.1, scaleY: 1.1 }).to(0.1, { scaleX: 1, scaleY: 1 }).start();
  }

  updateBuildButton(): void {
    this.buildBtn?.update();
  }

  refreshChapterEntrance(): void {
    this.setNodeActive('tour_btn', this.hasMap);
    this.showWithPicture('tour_btn');
  }

  /**
   * Shows the progress only in the main module, for an activity room that isn't completed yet;
   * otherwise the bar is hidden. It is refreshed before it is shown, so no old progress appears.
   */
  refreshProgressBar(): void {
    this.roomNameView?.refresh();
    const bar = this.activityRoomProgressView;
    const room = RoomConfigController.curRoomId;
    const isOpen = RoomConfigController.isActivityRoom(room) && !SceneHelper.checkRoomCompleted(room);
    if (tabs()?.isInMainModule && isOpen) {
      bar?.refresh();
      bar?.show();
    } else bar?.hide();
  }

  /**
   * The build button gets another picture in an activity room of the main module. Pictures are set
   * before `showWithPicture`, because that looks at the sprite's current frame.
   */
  setIconInChapterActivity(): void {
    const inEvent = tabs()?.isInMainModule && RoomConfigController.isActivityRoom(RoomConfigController.curRoomId);
    this.setIcon('build_btn', inEvent ? 'home_build01' : 'home_build');
    this.setIcon('tour_btn', 'home_act');
    this.showWithPicture('tour_btn');
  }

  checkHideDrawerView(point: Point): void {
    this.drawerView?.checkHideView(point);
  }

  openDrawer(): void {
    this.drawerView?.showView();
  }

  closeDrawer(): void {
    this.drawerView?.hideView();
  }

  /** Button for recordings. A tutorial can point at it. */
  shape(): Node | undefined {
    return this.getNodeWithName('record_btn');
  }

  /**
   * Evaluated at each use, because the result changes with the module that the player is in.
   */
  private get hasMap(): boolean {
    return Entry.getController('ChapterMapViewController') !== undefined && (tabs()?.isInMainModule ?? false);
  }

  private prepareRecording(): void {
    const controller = this.mViewController;
    // Kept as a function, because it runs once during setup and is also handed to `stopRecord` as
    // a callback.
    const showReward = () => this.setNodeActive('record_reward', controller.canClaimRecordReward);
    this.setNodeActive('record_btn', this.canRecord);
    this.setNodeActive('record_off', false);
    showReward();
    this.setText('record_reward_count', controller.recordRewardCount);
    this.addClickEventListenerByName('record_btn', () => {
      // Read before the state changes: a click while idle reads false, so `record_off` is shown
      // and recording starts.
      const { isRecording } = controller;
      this.setNodeActive('record_off', !isRecording);
      if (isRecording) controller.stopRecord(showReward);
      else controller.startRecord();
    });
  }

  /** Creates a view on one of this view's nodes. Returns undefined if the class or the node is missing. */
  private createPart<T extends ChildView>(name: string, node: string, prepare?: (view: T) => void): T | undefined {
    const place = this.getNodeWithName(node);
    const view = place && createInstance<T>(name, this);
    if (!view) return undefined;
    prepare?.(view);
    view.bindNode(place);
    return view;
  }

  private setIcon(button: string, picture: string): void {
    const sprite = this.getNodeWithName(button)?.find('icon')?.getComponent(Sprite);
    const frame = this.getSpriteFrameWithName(picture);
    if (sprite && frame) sprite.spriteFrame = frame;
  }

  /** Fades in a button when its picture is loaded, or after a timeout. The picture of a hidden button is not loaded. */
  private showWithPicture(button: string): void {
    const node = this.getNodeWithName(button);
    if (!node?.active) return;
    const page = node.find('icon')?.getComponent(Sprite)?.spriteFrame?.page;
    // A page that has its image, or can't be fetched, needs no wait, and the button stays as it
    // is.
    if (!page?.fetch || page.image) return;
    const picture = new Promise<void>((here) => page.fetch?.(here));
    void revealWithTimeout(`The picture of "${button}"`, picture, [node]);
  }

  private hideNode(name: string, side: 1 | -1, animated: boolean): void {
    const node = this.getNodeWithName(name);
    if (node) moveOut(node, side, animated);
  }

  private showNode(name: string, animated: boolean): void {
    const node = this.getNodeWithName(name);
    if (node) moveBack(node, animated);
  }
}

function moveOut(node: Node, side: 1 | -1, animating: boolean): void {
  const mover = node.getComponent(MoveOutOfScreenAnimation);
  // Assumes that x = 0 is the middle of the screen. With a visible width of 720, the target is 360
  // + 100 = 460 on the right and -460 on the left.
  const x = side * (engine.screen.visibleSize.width / 2 + DISTANCE_OUTSIDE);
  if (mover) mover.moveTo({ destination: { x, y: node.y }, duration: MOVE_SECONDS, animating });
  else node.active = false;
}

/**
 * Counterpart of `moveOut`; both choose by the same component, so a node is brought back the way
 * it was hidden.
 */
function moveBack(node: Node, animated: boolean): void {
  const mover = node.getComponent(MoveOutOfScreenAnimation);
  if (mover) mover.moveBack(animated, MOVE_SECONDS);
  else node.active = true;
}
