import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/sound/playSound';
import { ChildView } from '#framework/views/ChildView';
import { playSkippable } from '#framework/views/playSkippable';
import { setLabelText } from '#framework/views/setLabelText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { stageNumber } from '../racing/RaceController';
import { type Journey, STAGE_GIFTS } from './SpaceTravelController';
import { SpacePlayerAnimation, SpaceTravelPlayerView } from './SpaceTravelPlayerView';

/** Duration of the ship's move to the next gift or planet. */
const FLIGHT_SECONDS = 0.7;
/** Distance of the ship above the center of a planet. */
const SHIP_OFFSET_Y = 46;
/** Distance of the arrival label below the center of a planet. */
const LABEL_OFFSET_Y = 102;

/** Map of the planets. It shows the player's ship and the gifts on the way to the next planets. */
export class SpaceTravelView extends ChildView {
  private ship: SpaceTravelPlayerView | undefined;

  override onInit(): void {
    const [place, template] = [this.getNodeWithName('ship'), this.parentView?.getPrefabWithName('player')];
    if (!place || !template) return;
    const node = instantiate(template);
    place.addChild(node);
    node.scale = 0.86;
    this.ship = new SpaceTravelPlayerView(this, 0);
    this.ship.bindNode(node);
    this.ship.setNodeActive('score_content', false);
  }

  /**
   * Shows the ship at the planet of a stage. `giftsOf` returns the gifts on the way from a stage to the next planet.
   * `giftsLeft` is the number of gifts after this planet that are not collected yet.
   */
  showShipAt(stageId: string, giftsOf: (stage: number) => readonly RewardItem[], giftsLeft = STAGE_GIFTS): void {
    const stage = stageNumber(stageId);
    this.gifts.forEach((gift, i) => {
      const way = Math.floor(i / STAGE_GIFTS) + 1;
      gift.active = way > stage || (way === stage && i % STAGE_GIFTS >= STAGE_GIFTS - giftsLeft);
      RewardManager.showReward(gift.child('icon')?.getComponent(Sprite), giftsOf(way)[i % STAGE_GIFTS]);
    });
    const planet = this.planet(stage);
    const { shipContainer } = this;
    if (!planet || !shipContainer) return;
    // If a tap has skipped the flight, its animation may still be running.
    engine.tweens.stopAllByTarget(shipContainer);
    shipContainer.position = { x: planet.x, y: planet.y + SHIP_OFFSET_Y };
    this.ship?.setAnimation(SpacePlayerAnimation.TravelIdle);
    this.scrollTo(planet, 0);
    this.showArrivalLabel(planet, stage);
  }

  /**
   * Animates the ship to the next planet, and the gifts that it collects. The gifts are already saved. A tap skips the
   * animation.
   */
  async animateJourney({ from, to, gifts }: Journey): Promise<void> {
    const first = stageNumber(from) * STAGE_GIFTS - gifts.length;
    const stops = gifts.map((reward, i) => ({ reward, bubble: this.gifts[first + i] }));
    const remainingStops = new Set(stops);
    const collectGift = (stop: (typeof stops)[number]) => {
      const { bubble, reward } = stop;
      if (remainingStops.delete(stop) && bubble) playGetRewardAnimation(reward, bubble.worldPosition);
    };
    const planet = this.planet(stageNumber(to));
    this.ship?.setAnimation(SpacePlayerAnimation.TravelWalk);
    this.setNodeActive('current', false);
    const steps = [
      ...stops.map((stop) => async () => {
        await this.moveShip(stop.bubble);
        collectGift(stop);
        this.animatePickUp(stop.bubble, stop.reward);
      }),
      () => this.moveShip(planet, SHIP_OFFSET_Y),
    ];
    await playSkippable(this, steps, () => remainingStops.forEach(collectGift));
    playSound(AudioPath.SHIP_DOWN);
  }

  private get shipContainer(): Node | undefined {
    return this.getNodeWithName('ship');
  }

  private get gifts(): readonly Node[] {
    return this.getNodeWithName('awards')?.children ?? [];
  }

  private planet(stage: number): Node | undefined {
    return this.getNodeWithName('planets')?.children[stage - 1];
  }

  /**
   * Shows the label below a planet that the player has reached. The first planet has none, because each player starts
   * there.
   */
  private showArrivalLabel(planet: Node, stage: number): void {
    const [tag, isLast] = [this.getNodeWithName('current'), !this.planet(stage + 1)];
    const opacity = tag?.getComponent(Opacity);
    if (!tag || !opacity) return;
    Object.assign(tag, { active: stage > 1, x: planet.x, y: planet.y - LABEL_OFFSET_Y });
    this.setNodeActive('unlock_one', !isLast);
    this.setNodeActive('unlock_all', isLast);
    opacity.opacity = 0;
    tween(opacity).to(1, { opacity: 255 }).start();
  }

  private async moveShip(to: Node | undefined, offsetY = 0): Promise<void> {
    const { shipContainer } = this;
    if (!to || !shipContainer) return;
    this.scrollTo(to, FLIGHT_SECONDS);
    await tween(shipContainer)
      .to(FLIGHT_SECONDS, { x: to.x, y: to.y + offsetY }, { easing: 'sineInOut' })
      .finished();
  }

  private animatePickUp(bubble: Node | undefined, reward: RewardItem): void {
    playSound(AudioPath.SHIP_GET);
    const gain = this.getNodeWithName('addOne');
    const opacity = gain?.getComponent(Opacity);
    if (!bubble || !gain || !opacity) return;
    tween(bubble)
      .to(0.3, { scale: 0 }, { easing: 'backIn' })
      .call(() => Object.assign(bubble, { active: false, scale: 1 }))
      .start();
    RewardManager.showReward(gain.child('gain_icon')?.getComponent(Sprite), reward);
    setLabelText(gain.child('gain'), `+${reward.amount}`);
    Object.assign(gain, { active: true, x: bubble.x, y: bubble.y + 100 });
    opacity.opacity = 255;
    tween(gain)
      .by(0.9, { y: 70 }, { easing: 'sineOut' })
      .call(() => {
        gain.active = false;
      })
      .start();
    tween(opacity).delay(0.4).to(0.5, { opacity: 0 }).start();
  }

  /** Scrolls the map to a node. The node is then in the middle of the view, except near the ends of the map. */
  private scrollTo(to: Node, seconds: number): void {
    const scroll = this.getComponentWithName('map', ScrollView);
    const { content, view } = scroll ?? {};
    if (!scroll || !content || !view) return;
    void scroll.scrollTo({ y: content.height / 2 - to.y - view.height / 2 }, seconds, 'sineInOut');
  }
}
