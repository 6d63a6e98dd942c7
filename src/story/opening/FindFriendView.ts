/*
 * Plays the arrival as a walk in, a pause with a dialog and a button, and a walk out after the
 * tap. Each step waits for the one before it, and the plot reports between them record how far the
 * player has come.
 */
import { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { delayPromise } from '#framework/utils/GameUtils';
import { play, popUp, reportPlot, StorySceneView } from './StorySceneView';

/** First scene: the main character arrives. */
export class FindFriendView extends StorySceneView<'remote/-story/scene1/story'> {
  override onInit(): void {
    this.setNodeActive('dialog', false);
    this.setNodeActive('break_into_btn', false);
    reportPlot(1);
  }

  override async present(): Promise<void> {
    const skeleton = this.getComponentWithName('animation', Skeleton);
    reportPlot(1, 'start_walk');
    playSound(AudioPath.GIRL_WALK_IN);
    await play(skeleton, 'Start', 'Idle');
    reportPlot(1, 'stop_walk');
    await this.wonder();
    reportPlot(2);
    playSound(AudioPath.GIRL_WALK_OUT);
    // The exit and the change of scene run at the same time. The method finishes only when both
    // are done, so neither is cut off by the end of the scene.
    await Promise.all([play(skeleton, 'End'), this.stage.sceneWillChange(0.8)]);
  }

  private async wonder(): Promise<void> {
    playSound(AudioPath.GIRL_SHIVER);
    reportPlot(1, 'show_angry_dialog');
    await popUp(this.getNodeWithName('dialog'));
    await delayPromise(0.5);
    const button = this.getNodeWithName('break_into_btn');
    // Without the button there is nothing to tap, so the story continues instead of waiting
    // forever.
    if (!button) return;
    reportPlot(1, 'show_break_door');
    await this.waitForTap(button, 'Label');
    this.setNodeActive('dialog', false);
  }
}
