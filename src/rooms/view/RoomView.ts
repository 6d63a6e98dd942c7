import { PlayerManager } from '#data/PlayerManager';
import type { Node } from '#engine/Node';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { Entry } from '#framework/Entry';
import { RoomConfigController } from '../config/RoomConfigController';
import type { RoomObjectModel } from '../config/RoomDefines';
import type { BuildComponent } from '../parts/BuildComponent';
import { RoomMultipleObjectBuilder } from '../parts/RoomMultipleObjectBuilder';
import { playPuzzleAnimations } from '../puzzle/playPuzzleAnimations';
import type { NextPuzzleChoice } from '../puzzle/RoomPuzzleDefines';
import type { RoomResourceLoader } from '../RoomResourceLoader';
import type { RoomViewController } from '../RoomViewController';
import { BaseRoomView } from './BaseRoomView';

/** The view of the room page in the main game. */
@registerClass('RoomView')
export class RoomView extends BaseRoomView {
  override viewPrefabDirectory(): string {
    return 'gameassets/room';
  }

  override onInit(): void {
    this.setupRecyleAnimationPrefabs();
    // Gets the loader again, because an earlier view may have released the old one.
    this.controller.constructLoader();
    if (this.controller.hasUnfinishedPuzzle) return;
    void this.loadAllRoomResources().then(() => this.showPuzzleSuccessAnimation());
  }

  override onDestroy(): void {
    this.controller.destroyRoom(this.getRoom(), this.loader);
  }

  get roomId(): string {
    return this.controller.roomId;
  }

  get gameModule(): GameModule {
    return GameModule.Main;
  }

  get loader(): RoomResourceLoader | undefined {
    return this.controller.loader;
  }

  get unlockedObjectIds(): readonly string[] {
    return this.controller.sceneData?.allBuiltObjectIds ?? [];
  }

  /**
   * Returns the stages that the button of this part builds. In rooms of events, the stages of a
   * `RoomMultipleObjectBuilder` are returned only for this builder, not for other parts that contain them.
   */
  override objectBuildConfigLineWithObjectIds(part: BuildComponent): readonly RoomObjectModel[] {
    if (!RoomConfigController.isActivityRoom(this.roomId)) return super.objectBuildConfigLineWithObjectIds(part);
    const builders = this.getRoom()?.roomBuilders ?? [];
    return part.objectIds
      .filter((id) => part instanceof RoomMultipleObjectBuilder || !builders.some((each) => each.containObjectId(id)))
      .flatMap((id) => RoomConfigController.roomObjectModelWithObjectId(this.gameModule, id) ?? []);
  }

  /** Shows the room as it looks before the first puzzle. */
  showPuzzleInitAnimation(): void {
    playPuzzleAnimations(this.getRoom()?.roomEditor?.initPuzzleAnimations, this.loader);
  }

  /** Shows the room as it looks after all puzzles are solved. */
  showPuzzleSuccessAnimation(): void {
    playPuzzleAnimations(this.getRoom()?.roomEditor?.successPuzzleAnimations, this.loader);
  }

  nextPuzzleChoice(): NextPuzzleChoice | undefined {
    const scene = PlayerManager.instance?.userData.sceneData;
    const isBuilt = (objectId: string) => scene?.hasObjectBuilt(objectId) ?? false;
    return this.getRoom()?.roomEditor?.findNextPuzzleChoice(scene?.currentPuzzleId, scene?.currentPuzzleStep, isBuilt);
  }

  /** Opens the puzzle window if the room has an unsolved puzzle. */
  async tryShowPuzzleChoiceTips(force = false, isPreview = false): Promise<void> {
    const puzzleController = Entry.getController('RoomPuzzleViewController');
    if (!puzzleController || !this.controller.puzzleUnfinished()) return;
    const options = { roomId: RoomConfigController.curRoomId, puzzleChoice: this.nextPuzzleChoice(), isPreview, force };
    await new Promise<void>((opened) => puzzleController.showView(options, () => opened()));
  }

  async focusWithObjectId(objectId: string): Promise<void> {
    const part = this.getRoom()?.getObjectParentWithId(objectId);
    part?.moveAnchorTo(objectId);
    if (part) await this.focusNode(part.anchorNode, 1.5, 0.4);
  }

  /** Scales and moves the room, so that the player sees one of its nodes better. */
  async focusNode(node: Node, scale: number, seconds: number): Promise<void> {
    const root = this.getRoom()?.roomEditor?.node;
    if (!root) return;
    const { x, y } = root.toLocal(node.worldPosition);
    await tween(root).to(seconds, { scale, x: -x, y: -y }).start().finished();
  }

  async defocus(seconds: number): Promise<void> {
    const root = this.getRoom()?.roomEditor?.node;
    if (root) await tween(root).to(seconds, { scale: 1, x: 0, y: 0 }).start().finished();
  }

  private get controller(): RoomViewController {
    return this.viewController as RoomViewController;
  }
}
