import type { Node } from '#engine/Node';
import { registerClass } from '../classes/registry';
import { ChildView } from '../views/ChildView';

/** Shows its dots one after another, again and again, for example while the game looks for other players. */
@registerClass('MatchingAnimation')
export class MatchingAnimation extends ChildView {
  private readonly dots: Node[] = [];
  private ticks = 0;

  override onInit(): void {
    for (let number = 1; ; number++) {
      const dot = this.boundNode.child(`dot${number}`);
      if (!dot) break;
      this.dots.push(dot);
    }
    this.loopCall(1, 0.8, this.light);
  }

  private light(): void {
    const lit = ++this.ticks % (this.dots.length + 1);
    this.dots.forEach((dot, index) => {
      dot.active = index < lit;
    });
  }
}
