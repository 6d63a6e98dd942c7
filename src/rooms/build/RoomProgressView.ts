import { Prefab } from '#engine/assets/assets';
import { ProgressBar } from '#engine/components/ProgressBar';
import { engine } from '#engine/Engine';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { GameModule } from '#framework/constants/GameEnum';
import { ChildView } from '#framework/views/ChildView';
import { RoomConfigController } from '../config/RoomConfigController';
import { RoomInfoProvider } from '../config/RoomInfoProvider';
import { SceneHelper } from '../config/SceneHelper';
import { BuildRewardItem } from './BuildRewardItem';

/**
 * The progress bar at the top of the build window. It shows how much of the room is built, and the remaining rewards.
 */
@registerClass('RoomProgressView')
export class RoomProgressView extends ChildView {
  /**
   * Describes the current boxes: room, index of the next reward, and all rewards of the room. New boxes are created
   * only if this changes.
   */
  private shownBoxes = '';

  refresh(): void {
    const roomId = RoomInfoProvider.currentRoomViewController?.roomId ?? '';
    const { bar } = this;
    if (bar) {
      engine.tweens.stopAllByTarget(bar);
      bar.progress = this.progressOf(roomId);
    }
    this.creatRewardBox(roomId);
  }

  /** Animates the progress bar. The stage that the player is paying for already counts. */
  playBarProgressAnimation(duration = 0.3): void {
    const count = this.objectCount(RoomInfoProvider.currentRoomViewController?.roomId ?? '');
    const progress = count ? (this.builtCount + 1) / count : 1;
    if (this.bar) tween(this.bar).to(duration, { progress }, { easing: 'sineOut' }).start();
  }

  /** Animates how the first box disappears, if the player has just received its reward. */
  playRewardBoxAnimation(done: () => void): void {
    const steps = this.stepsOf(RoomInfoProvider.currentRoomViewController?.roomId ?? '');
    const box = this.getNodeWithName('reward_box_node')?.child('box_1');
    if (!box || !steps.includes(this.builtCount)) {
      done();
      return;
    }
    engine.tweens.stopAllByTarget(box);
    void tween(box)
      .to(0.2, { scaleX: 1.25, scaleY: 1.25 }, { easing: 'sineOut' })
      .to(0.15, { scaleX: 0, scaleY: 0 }, { easing: 'sineOut' })
      .finished()
      .then(done);
  }

  private get bar(): ProgressBar | undefined {
    return this.getComponentWithName('progressBar', ProgressBar);
  }

  private get module(): GameModule {
    return RoomInfoProvider.currentGameModule;
  }

  private get builtCount(): number {
    return RoomInfoProvider.getUnlockedObjectIds(this.module).length;
  }

  private objectCount(roomId: string): number {
    return RoomConfigController.getObjectModelsWithRoomId(this.module, roomId).length;
  }

  private stepsOf(roomId: string): number[] {
    return RoomConfigController.roomModelWithRoomId(this.module, roomId)?.unlockprogress.map(Number) ?? [];
  }

  /** Returns the progress of the room from 0 to 1. The controller of a cup's room has it in percent. */
  private progressOf(roomId: string): number {
    if (this.module !== GameModule.Main) {
      return (RoomInfoProvider.currentRoomViewController?.roomProgress ?? 0) / 100;
    }
    const { value, target } = SceneHelper.getMainModuleRoomProgress(roomId);
    return target ? value / target : 0;
  }

  /**
   * Creates the boxes of the remaining rewards. If nothing has changed, the old boxes stay. The rewards of an event's
   * room change when the event ends.
   */
  private creatRewardBox(roomId: string): void {
    const steps = this.stepsOf(roomId);
    const first = steps.findIndex((step) => step > this.builtCount);
    const rewards = SceneHelper.getRoomRewardList(RoomConfigController.roomModelWithRoomId(this.module, roomId));
    const neededBoxes = [roomId, first, ...rewards].join();
    if (neededBoxes === this.shownBoxes) return;
    this.shownBoxes = neededBoxes;
    const row = this.getNodeWithName('reward_box_node');
    for (const box of [...(row?.children ?? [])]) box.destroy();
    const template = this.getAssetWithName('reward_box', Prefab);
    const count = this.objectCount(roomId);
    if (!row || !template || first < 0 || !count) return;
    const width = (this.bar?.node.width ?? 0) / count;
    steps.slice(first).forEach((step, i) => {
      const box = instantiate(template);
      box.name = `box_${i + 1}`;
      box.scale = 0;
      box.position = { x: width * (step - 1) + width / 2, y: i % 2 ? -35 : -80 };
      row.addChild(box);
      box.getComponent(BuildRewardItem)?.setData(rewards[first + i] ?? '', i + 1);
    });
  }
}
