/*
 * Collects the buildable parts of a room's prefab once, in `onInit`, and later finds them by
 * object id to show or animate them. The lists filled there are the shared state: before `onInit`
 * they are empty, so lookups find nothing. A build runs as a chain of awaited steps, in which the
 * notifier can hold up the next step until its promise resolves.
 */
import type { Node } from '#engine/Node';
import { PromiseError } from '#framework/async/PromiseError';
import { registerClass } from '#framework/classes/registry';
import { ChildView } from '#framework/views/ChildView';
import { FitScreen } from '#framework/widgets/FitScreen';
import type { RoomResourceLoader } from '../RoomResourceLoader';
import type { AnimatedPart, BuildComponent } from './BuildComponent';
import { RoomDialogParent } from './RoomDialogParent';
import { RoomEditor } from './RoomEditor';
import { RoomMultipleObjectBuilder } from './RoomMultipleObjectBuilder';
import { RoomObjectParent } from './RoomObjectParent';
import { RoomObjectThink } from './RoomObjectThink';

/** Callbacks of a room. A build waits for the returned promises. */
export interface RoomNotifier {
  objectUpgradeAnimationWillStart?(room: Room, part: AnimatedPart): Promise<void>;
  objectUpgradeAnimationDidStart?(room: Room, part: AnimatedPart): Promise<void>;
  objectUpgradeAnimationDidEnd?(room: Room, part: AnimatedPart): Promise<void>;
  objectScaleChanged?(): void;
}

/**
 * A room on the screen. It finds the furniture in the room's prefab and plays its animations. Owned by the view that
 * shows it.
 */
@registerClass('Room')
export class Room extends ChildView {
  roomId = '';
  notifier: RoomNotifier | undefined;
  roomEditor: RoomEditor | undefined;
  readonly objects: RoomObjectParent[] = [];
  readonly dialogs: RoomDialogParent[] = [];
  readonly roomBuilders: RoomMultipleObjectBuilder[] = [];
  readonly thinkObj: RoomObjectThink[] = [];
  /** Everything that can be built, in the order of the prefab. */
  readonly buildCompDatas: BuildComponent[] = [];

  override onInit(): void {
    const root = this.boundNode;
    this.roomEditor = root.getComponent(RoomEditor);
    const fit = root.getComponentInChildren(FitScreen);
    // The notifier is read when the scale changes, so it can be set after `onInit`.
    if (fit) fit.onFitScaleChanged = () => this.notifier?.objectScaleChanged?.();
    root.walk((node) => this.collectPart(node));
  }

  /**
   * Reaches just the furniture collected so far, so it must be set after `onInit` and before
   * skeletons are loaded.
   */
  set roomLoader(loader: RoomResourceLoader) {
    for (const object of this.objects) object.loader = loader;
  }

  getObjectParentWithId(objectId: string): RoomObjectParent | undefined {
    return this.objects.find((each) => each.containObjectId(objectId));
  }

  getAnimObjectParentWithId(objectId: string): AnimatedPart | undefined {
    // Builders come first because their furniture contains the same id. The other order would
    // animate a single piece instead of the whole group.
    return this.roomBuilders.find((each) => each.containObjectId(objectId)) ?? this.getObjectParentWithId(objectId);
  }

  /** Furniture whose skeleton is not loaded. */
  get missingObjects(): RoomObjectParent[] {
    return this.objects.filter((object) => !object.isSpineSet);
  }

  /**
   * Shows each piece of furniture in its current stage. Resolves when all skeletons are loaded or have failed to load.
   */
  async showObjectsWithoutAnimation(builtIds: readonly string[], objects = this.objects): Promise<void> {
    await Promise.all(
      objects.map(async (object) => {
        await object.loadSpineResource();
        // Keeps the order of `objectIds`, not of `builtIds`: with stages a, b, c and built ids c,
        // a the result is a, c.
        const built = object.objectIds.filter((id) => builtIds.includes(id));
        if (built.length) object.playIdleAnimation(built);
        else object.playUnbuildAnimation();
      }),
    );
  }

  async playBuildAnimationWithId(objectId: string): Promise<void> {
    const part = this.partOf(objectId);
    // Kept for the whole build, so the same notifier gets all three calls even if the field
    // changes during an await.
    const { notifier } = this;
    // Must precede the first callback, so that a notifier reading the part's anchor gets the
    // position of this stage.
    part.moveAnchorTo?.(objectId);
    await notifier?.objectUpgradeAnimationWillStart?.(this, part);
    await part.loadSpineResource();
    part.prepareBuild?.(objectId);
    await notifier?.objectUpgradeAnimationDidStart?.(this, part);
    await part.playUpgradeAnimation(objectId);
    await notifier?.objectUpgradeAnimationDidEnd?.(this, part);
  }

  async playObjectCompleteAnimationWithId(objectId: string): Promise<void> {
    const part = this.partOf(objectId);
    await part.loadSpineResource();
    await part.playUpgradeAnimation(objectId);
  }

  /**
   * Each piece starts after the one before has ended. If one rejects, the remaining pieces are not
   * played.
   */
  async playCompleteAnimationInSequence(): Promise<void> {
    for (const object of this.objects) {
      await object.loadSpineResource();
      await object.playCompleteAnimation();
    }
  }

  private partOf(objectId: string): AnimatedPart {
    const part = this.getAnimObjectParentWithId(objectId);
    // Also thrown for the id of a talk, because `dialogs` are not searched: they have no
    // animation.
    if (!part) throw new PromiseError(`房间 ${this.roomId} 的预制体中找不到 id 为 ${objectId} 的部件`);
    return part;
  }

  private collectPart(node: Node): void {
    const object = node.getComponent(RoomObjectParent);
    const dialog = node.getComponent(RoomDialogParent);
    const builder = node.getComponent(RoomMultipleObjectBuilder);
    const think = node.getComponent(RoomObjectThink);
    // A node counts as one part even if it has several of these components. The order here must
    // match the branches below, or `buildCompDatas` would hold a different component than the
    // specific list.
    const built = object ?? dialog ?? builder;
    if (built) this.buildCompDatas.push(built);
    if (object) this.objects.push(object);
    else if (dialog) this.dialogs.push(dialog);
    else if (builder) this.roomBuilders.push(builder);
    else if (think) this.thinkObj.push(think);
  }
}
