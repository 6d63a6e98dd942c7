import { Skeleton } from '#engine/components/Skeleton';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import type { BaseView } from '#framework/views/BaseView';
import { SpineExtender } from '#framework/widgets/SpineExtender';

export type DieColour = 'blue' | 'gold';

const DICE_OFFSET_X = 66;

/** Shows the dice in the middle of the board. */
export class DiceAnimation {
  private isFirst = true;

  constructor(private readonly page: BaseView) {}

  /**
   * Rolls one or two dice. Resolves when the animation of the first die has ended. The dice stay visible until `hide()`
   * or the next roll.
   */
  async roll(colour: DieColour, faces: readonly number[]): Promise<void> {
    const [isPair, isFirst] = [faces.length > 1, this.isFirst];
    const layer = this.page.getNodeWithName('roll_layer');
    if (layer) layer.scale = isPair ? 0.9 : 1;
    this.isFirst = false;
    playSound(AudioPath.THROW_DICE);
    const ends = ['dice_1', 'dice_2'].map(async (name, i) => {
      const node = this.page.getNodeWithName(name);
      const spine = node?.getComponent(Skeleton);
      const face = faces[i];
      if (!node || !spine) return;
      node.active = face !== undefined;
      if (face === undefined) return;
      node.x = isPair ? (i * 2 - 1) * DICE_OFFSET_X : 0;
      spine.skin = colour;
      const end = spine.play(String(face));
      // After the first roll, the animation of a single blue die is shorter: it starts at its event "throw".
      const start = node.getComponent(SpineExtender)?.eventWithNameFromAnimation(String(face), 'throw');
      if (!isFirst && !isPair && colour === 'blue') spine.advance(start?.time ?? 0);
      await end;
    });
    await ends[0];
  }

  hide(): void {
    for (const name of ['dice_1', 'dice_2']) this.page.setNodeActive(name, false);
  }
}
