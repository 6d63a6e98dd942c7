/*
 * Scatters forty small lights at random over a rectangle, then flies them along curved paths to
 * one point. The lights are children of the view's own node, so the world coordinates it receives
 * are converted to that node's space first. All flights run in parallel, and the view is hidden
 * once they have finished.
 */
import type { Point, Rect } from '#engine/math';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { registerClass } from '#framework/classes/registry';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { BaseView } from '#framework/views/BaseView';
import { TweenUtils } from '#framework/widgets/TweenUtils';

export interface Gathering {
  /** The area where the lights appear, in world coordinates. `targetPoint` is the world position of the producer. */
  readonly viewRect: Rect;
  readonly targetPoint: Point;
}

const LIGHT_COUNT = 40;
const WAIT_SECONDS = 1.3;
const FLIGHT_SECONDS = 1;
const BLINK_SECONDS = 10 / 30;

const randomBetween = (from: number, to: number): number => from + Math.random() * (to - from);

/** The animation before a producer lights up: small lights from the whole board fly to this producer. */
@registerClass('FireflyEventAnimView')
export class FireflyEventAnimView extends BaseView {
  private readonly stars: Node[] = [];

  override viewPrefabDirectory(): string {
    return 'remote/-firefly/event';
  }

  override onInit(): void {
    const template = this.getPrefabWithName('firefly_event_star');
    for (let i = 0; template && i < LIGHT_COUNT; i++) {
      const star = instantiate(template);
      this.boundNode.addChild(star);
      this.stars.push(star);
    }
  }

  override onOpen(gathering?: Gathering): void {
    playSound(AudioPath.FIREFLY_EVENT_SHOW);
    // `finally` also hides the view when no `gathering` was passed or a flight fails, so it cannot
    // stay open.
    void this.gather(gathering).finally(() => this.getViewController()?.hideView());
  }

  private async gather(gathering: Gathering | undefined): Promise<void> {
    if (!gathering) return;
    const { viewRect, targetPoint } = gathering;
    const target = this.boundNode.toLocal(targetPoint);
    await Promise.all(
      this.stars.map(async (star) => {
        star.position = this.boundNode.toLocal({
          x: randomBetween(viewRect.x, viewRect.x + viewRect.width),
          y: randomBetween(viewRect.y, viewRect.y + viewRect.height),
        });
        await this.fly(star, target);
      }),
    );
  }

  private async fly(star: Node, target: Point): Promise<void> {
    const light = star.find('star');
    const size = star.child('scale');
    if (!light || !size) return;
    size.scale = randomBetween(0.8, 1.2);
    light.scale = 0;
    await tween(light).to(0.2, { scale: 1 }, { easing: 'backIn' }).finished();
    if (!star.isValid) return;
    const blink = tween(light)
      .to(BLINK_SECONDS, { scale: 1.5 })
      .to(BLINK_SECONDS, { scale: 1 })
      .repeatForever()
      .start();
    const { position: from } = star;
    const reach = Math.hypot(target.x - from.x, target.y - from.y);
    // With a `reach` of 500 this is a whole number from 0 to 399, minus 200, so -200 to 199. Each
    // axis draws its own offset.
    const aside = () => Math.floor(randomBetween(0, 0.8 * reach)) - 0.4 * reach;
    const control = { x: (from.x + target.x) / 2 + aside(), y: (from.y + target.y) / 2 + aside() };
    // A later start is made up for by a shorter flight: with 0.3 the light waits 1.6 s and flies
    // 0.7 s. So the lights land together, about 2.3 s after they have appeared.
    const late = randomBetween(0.2, 0.5);
    await tween(star)
      .delay(WAIT_SECONDS + late)
      .finished();
    if (star.isValid)
      await TweenUtils.bezierTo(star, FLIGHT_SECONDS - late, from, control, target)
        .start()
        .finished();
    // The blink repeats forever, so it must stop before the light is hidden, or it would overwrite
    // the scale of 0.
    blink.stop();
    if (light.isValid) light.scale = 0;
  }
}
