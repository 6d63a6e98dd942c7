/*
 * Keeps a board button in step with whether something can be built, and jumps to the room when
 * tapped. Resource changes arrive through `updateView`, which refreshes the icon and, if build
 * stars are concerned, the red dot and the jump animation. Whether building is possible is asked
 * anew each time and not stored. Loading the module also registers the condition for the red dot,
 * so it applies even without an instance of the view.
 */
import { BoardController } from '#board/registry/BoardController';
import { RedDotManager } from '#common/redDots/RedDotManager';
import { RedDotType } from '#common/redDots/RedDotType';
import { refreshRedDots } from '#common/redDots/refreshRedDots';
import type { ResourceChange } from '#data/ResourceChange';
import { Sprite } from '#engine/components/Sprite';
import { Rect } from '#engine/math';
import { registerClass } from '#framework/classes/registry';
import { BoardType } from '#framework/constants/BoardType';
import { EventName, GameModule } from '#framework/constants/GameEnum';
import { ChildView } from '#framework/views/ChildView';
import { JumpAnimation } from '#framework/widgets/JumpAnimation';
import type { SideCell } from '#tasks/bar/SideCell';
import { loverEvent } from '../config/loverEvent';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { isBuildStar } from './BuildButton';

/**
 * The same type is used to register the condition, to refresh it and to read it in `showView`.
 */
const DOT = RedDotType.CanUnlockRoomObject;

/** The button on the order bar that leads from the board to the room, when something can be built there. */
@registerClass('MagicView')
export class MagicView extends ChildView implements SideCell {
  /**
   * Public, so that the owner of the cell can set it. `canShow` compares it with `CHEF`.
   */
  boardType = BoardType.MAIN;
  private isPaused = false;

  override onInit(): void {
    // Records the position before `updateView` below can start the jump.
    this.onPositionChange();
    this.addClickEventListener(this.boundNode, () => {
      // Asked again at the tap, because the answer may have changed since the button was shown.
      if (this.canBuild) BoardController.curBoardViewController?.jumpToBuild();
    });
    this.addEventListener(EventName.UP_RES, (change) => this.updateView(change));
    // Changes only the icon. The red dot is updated by `UP_RES`, which is dispatched when the stars are paid.
    this.addEventListener(EventName.UNLOCK_NEW_ROOM_OBJECT, () => this.updateIcon());
    // Without a change as argument, this updates the icon, the red dot and the animation.
    this.updateView();
  }

  /**
   * While the lover event is playable in the main game, either the main or the activity room is
   * enough. Otherwise the current room decides.
   */
  get canBuild(): boolean {
    if (RoomInfoProvider.currentGameModule === GameModule.Main && loverEvent()?.isPlayable) {
      return SceneHelper.checkMainRoomCanBuild() || SceneHelper.checkActRoomCanBuild();
    }
    return SceneHelper.checkCurRoomCanBuild();
  }

  canShow(): boolean {
    return this.canBuild && this.boardType !== BoardType.CHEF;
  }

  showView(): void {
    this.show();
    // Reads the state when the button appears, since `hideView` has switched the dot off.
    this.setNodeActive('red_dot_magic', RedDotManager.getIsShowByTypes([DOT]));
  }

  hideView(): void {
    this.hide();
    this.setNodeActive('red_dot_magic', false);
  }

  getViewRect(): Rect {
    const { width, height, worldPosition } = this.boundNode;
    // Turns the centre into the lower left corner. A node of 80 x 60 at (100, 50) gives a
    // rectangle starting at (60, 20).
    return new Rect(worldPosition.x - width / 2, worldPosition.y - height / 2, width, height);
  }

  onPositionChange(): void {
    this.jump?.record();
  }

  updateView(change?: ResourceChange): void {
    this.updateIcon();
    // Other resources do not affect the dot or the jump, so the work ends here for them.
    if (change && !isBuildStar(change)) return;
    refreshRedDots(DOT);
    this.updateJump();
  }

  setAnimationPaused(isPaused: boolean): void {
    // A repeated call with the same value must not start or stop the animation again.
    if (this.isPaused === isPaused) return;
    this.isPaused = isPaused;
    this.updateJump();
  }

  /**
   * Jumps only if something can be built and no pause is set. Ending a pause therefore does not
   * start the jump by itself.
   */
  private updateJump(): void {
    if (this.canBuild && !this.isPaused) this.jump?.play();
    else this.jump?.stop();
  }

  private get jump(): JumpAnimation | undefined {
    return this.getComponentWithName('icon_build', JumpAnimation);
  }

  private updateIcon(): void {
    const name = this.iconName;
    const sprite = this.getComponentWithName('icon_build', Sprite);
    const frame = name && this.getSpriteFrameWithName(name);
    // If there is no name or no such frame, the present picture stays.
    if (sprite && frame) sprite.spriteFrame = frame;
  }

  private get iconName(): string | undefined {
    if (RoomInfoProvider.currentGameModule !== GameModule.Main) return 'icon_build';
    if (loverEvent()?.isPlayable) {
      // The activity room is checked first, so its icon wins if both rooms can be built. If
      // neither can, the result is undefined.
      if (SceneHelper.checkActRoomCanBuild()) return 'icon_build01';
      return SceneHelper.checkMainRoomCanBuild() ? 'icon_build' : undefined;
    }
    return RoomConfigController.isActivityRoom(RoomConfigController.curRoomId) ? 'icon_build01' : 'icon_build';
  }
}

/** Shows the red dot while something can be built. In a cup, only the cup's room counts. */
RedDotManager.setCondition(DOT, () =>
  RoomInfoProvider.currentGameModule === GameModule.Main
    ? SceneHelper.checkMainRoomCanBuild() || SceneHelper.checkActRoomCanBuild()
    : SceneHelper.checkCurRoomCanBuild(),
);
