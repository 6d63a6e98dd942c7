import { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { play, reportPlot, StorySceneView } from './StorySceneView';

/**
 * Third scene: the friends surprise the main character in front of the house. It ends after the player has tapped the
 * button.
 */
export class FarFromHomeView extends StorySceneView<'remote/-story/scene3/story'> {
  override onInit(): void {
    this.getComponentWithName('role', Skeleton)?.setAnimation('StartIdle', true);
    this.setNodeActive('start_new_life_btn', false);
  }

  override async present(): Promise<void> {
    const skeleton = this.getComponentWithName('role', Skeleton);
    playSound(AudioPath.SNOW_LOOP);
    playSound(AudioPath.GIRL_SAD);
    await play(skeleton, 'Start', 'Idle');
    const button = this.getNodeWithName('start_new_life_btn');
    if (button) await this.waitForTap(button, 'Label');
    reportPlot(8);
    playSound(AudioPath.GIRL_SAD);
    await play(skeleton, 'End');
    await this.stage.sceneWillChange(0.1);
  }
}
