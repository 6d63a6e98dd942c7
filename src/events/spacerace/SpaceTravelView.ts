import { playGetRewardAnimation } from '#common/rewards/itemTargets';
import { Opacity } from '#engine/components/Opacity';
import { ScrollView } from '#engine/components/ScrollView';
import { Sprite } from '#engine/components/Sprite';
import { engine } from '#engine/Engine';
import type { Node } from '#engine/Node';
import { instantiate } from '#engine/prefab/instantiate';
import { tween } from '#engine/Tween';
import { AudioPath } from '#framework/generated/AudioPath';
import { playSound } from '#framework/playSound';
import { ChildView } from '#framework/views/ChildView';
import { playSkippable } from '#framework/views/playSkippable';
import { setLabelText } from '#framework/views/setLabelText';
import type { RewardItem } from '#schema/pb';
import { RewardManager } from '#shell/rewards/RewardManager';
import { stageNumber } from '../racing/RaceController';
import { type Journey, STAGE_GIFTS } from './SpaceTravelController';
import { SpacePlayerAnimation, SpaceTravelPlayerView } from './SpaceTravelPlayerView';

/** Seconds from one thing to the next. */
const FLIGHT = 0.7;
/** The ship flies over the planets, not into them. */
const OVER = 46;
/** Where the words stand that tell of an arrival. */
const UNDER = 102;

/** The map of the planets: where the player's ship is, and what it picks up on its way to the next one. */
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

  /** The ship rests at a stage's planet; `gifts` says what the next way holds, and how much of it is left. */
  rest(stageId: string, giftsOf: (stage: number) => readonly RewardItem[], left = STAGE_GIFTS): void {
    const stage = stageNumber(stageId);
    this.gifts.forEach((gift, i) => {
      const way = Math.floor(i / STAGE_GIFTS) + 1;
      gift.active = way > stage || (way === stage && i % STAGE_GIFTS >= STAGE_GIFTS - left);
      RewardManager.showReward(gift.child('icon')?.getComponent(Sprite), giftsOf(way)[i % STAGE_GIFTS]);
    });
    const planet = this.planet(stage);
    const { place } = this;
    if (!planet || !place) return;
    // A touch may have ended its flight on the way.
    engine.tweens.stopAllByTarget(place);
    place.position = { x: planet.x, y: planet.y + OVER };
    this.ship?.setAnimation(SpacePlayerAnimation.TravelIdle);
    this.follow(planet, 0);
    this.tellArrival(planet, stage);
  }

  /** What lies in the save already is shown as a flight; a touch shortens it. */
  async travel({ from, to, gifts }: Journey): Promise<void> {
    const first = stageNumber(from) * STAGE_GIFTS - gifts.length;
    const things = gifts.map((reward, i) => ({ reward, bubble: this.gifts[first + i] }));
    const onTheWay = new Set(things);
    const send = (thing: (typeof things)[number]) => {
      const { bubble, reward } = thing;
      if (onTheWay.delete(thing) && bubble) playGetRewardAnimation(reward, bubble.worldPosition);
    };
    const planet = this.planet(stageNumber(to));
    this.ship?.setAnimation(SpacePlayerAnimation.TravelWalk);
    this.setNodeActive('current', false);
    await playSkippable(this, [
      ...things.map((thing) => async () => {
        await this.fly(thing.bubble);
        send(thing);
        this.pickUp(thing.bubble, thing.reward);
      }),
      () => this.fly(planet, OVER),
    ]);
    onTheWay.forEach(send);
    playSound(AudioPath.SHIP_DOWN);
  }

  private get place(): Node | undefined {
    return this.getNodeWithName('ship');
  }

  private get gifts(): readonly Node[] {
    return this.getNodeWithName('awards')?.children ?? [];
  }

  private planet(stage: number): Node | undefined {
    return this.getNodeWithName('planets')?.children[stage - 1];
  }

  /** Everybody begins at the first planet; only the others were reached. */
  private tellArrival(planet: Node, stage: number): void {
    const [tag, isLast] = [this.getNodeWithName('current'), !this.planet(stage + 1)];
    const opacity = tag?.getComponent(Opacity);
    if (!tag || !opacity) return;
    Object.assign(tag, { active: stage > 1, x: planet.x, y: planet.y - UNDER });
    this.setNodeActive('unlock_one', !isLast);
    this.setNodeActive('unlock_all', isLast);
    opacity.opacity = 0;
    tween(opacity).to(1, { opacity: 255 }).start();
  }

  private async fly(to: Node | undefined, over = 0): Promise<void> {
    const { place } = this;
    if (!to || !place) return;
    this.follow(to, FLIGHT);
    await tween(place)
      .to(FLIGHT, { x: to.x, y: to.y + over }, { easing: 'sineInOut' })
      .finished();
  }

  private pickUp(bubble: Node | undefined, reward: RewardItem): void {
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

  /** Keeps a place of the map in the middle of the page. */
  private follow(to: Node, seconds: number): void {
    const scroll = this.getComponentWithName('map', ScrollView);
    const { content, view } = scroll ?? {};
    if (!scroll || !content || !view) return;
    void scroll.scrollTo({ y: content.height / 2 - to.y - view.height / 2 }, seconds, 'sineInOut');
  }
}
