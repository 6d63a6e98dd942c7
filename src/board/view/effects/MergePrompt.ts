import type { Point } from '#engine/math';
import type { GameBoardLayer } from '../layers/GameBoardLayer';
import type { FrameAnimations } from './FrameAnimations';
import { MergePromptAnimation } from './MergePromptAnimation';
import { EffectTemplates } from './templates';

/** The light that shows where a dragged item would merge or be stored. There is only one for each board. */
export class MergePrompt {
  private light: MergePromptAnimation | undefined;
  private cellKey = '';

  constructor(
    private readonly layer: GameBoardLayer,
    private readonly frames: FrameAnimations,
  ) {}

  /**
   * Shows the light at the position `at`, as a child of `parent`. Restarts the animation if `vector` is another cell
   * than before.
   */
  show(vector: Point, at: Point, parent = this.frames.containerOf(EffectTemplates.mergePrompt)): void {
    const light = this.dequeue();
    if (!light?.node) return;
    if (parent && light.node.parent !== parent) parent.addChild(light.node);
    light.node.position = at;
    const cell = this.frames.key(EffectTemplates.mergePrompt, vector);
    if (cell === this.cellKey) return;
    this.cellKey = cell;
    light.node.name = cell;
    light.show();
    light.playPromptAnimation();
  }

  scaleHide(): void {
    this.cellKey = '';
    this.light?.playHideAnimation(() => {
      if (!this.cellKey) this.hide();
    });
  }

  hide(): void {
    if (!this.light) return;
    this.cellKey = '';
    this.light.stop();
    this.light.hide();
  }

  private dequeue(): MergePromptAnimation | undefined {
    if (this.light) return this.light;
    const node = this.frames.dequeueSingle(EffectTemplates.mergePrompt);
    if (!node) return undefined;
    this.light = new MergePromptAnimation(this.layer);
    this.light.bindNode(node);
    return this.light;
  }
}
